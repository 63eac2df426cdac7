/*
 * Turns failed writes and loads into a message for the user, and logs the error where there is
 * one.
 */
import { Log } from '#task/util/index.ts';
import { defineTexts } from '../locale.ts';
import type { Workspace } from './Workspace.ts';

export const failureTexts = defineTexts({
  en: {
    notSaved: 'Not saved. The disk may be full.',
    retrying: 'Not saved. The disk may be full. Your changes stay here, and Lumari keeps trying.',
    notLoaded: 'This couldn’t be loaded. The log file has the details.',
  },
  zh: {
    notSaved: '未保存。磁盘可能已满。',
    retrying: '未保存。磁盘可能已满。你的修改仍保留在这里，程序会继续尝试保存。',
    notLoaded: '无法加载。详情请查看日志文件。',
  },
});

/** Waits for an action that writes, and tells the user if it fails. Resolves to whether it succeeded. */
export async function reportIfNotSaved(workspace: Workspace, action: Promise<unknown>): Promise<boolean> {
  // Only a rejection counts as a failure. A promise that resolves to false, as setPreference's
  // can, still gives true here.
  try {
    await action;
    return true;
  } catch (error) {
    Log.e('Workspace', `Saving failed: ${error}`);
    showNotSaved(workspace);
    return false;
  }
}

/**
 * Needs no error and logs nothing, so it also suits writes that report failure by their result.
 */
export function showNotSaved(workspace: Workspace): void {
  workspace.message.value = { text: failureTexts().notSaved, isError: true };
}

export function reportLoadFailure(workspace: Workspace, error: unknown): void {
  Log.e('Workspace', `Loading failed: ${error}`);
  // The workspace holds one message at a time, so this replaces an earlier one.
  workspace.message.value = { text: failureTexts().notLoaded, isError: true };
}

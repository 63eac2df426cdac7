import { join } from 'node:path';
import type { App } from '../App.ts';

/** The path of one of the program's own files, seen from the main script's folder. */
export const resolvePath = (app: App, relative = ''): string => join(app.platform.programFolder, relative);

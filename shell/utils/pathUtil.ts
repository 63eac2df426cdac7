import { join } from 'node:path';
import type { App } from '../App.ts';

/** Resolves a path relative to the main script's folder. */
export const resolvePath = (app: App, relative = ''): string => join(app.platform.programFolder, relative);

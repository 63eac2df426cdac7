import { ChromiumDesktop } from './platform/chromium/ChromiumDesktop.ts';
import { start } from './start.ts';

await start(new ChromiumDesktop(import.meta.dirname));

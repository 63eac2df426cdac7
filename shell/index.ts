import { ChromiumDesktop } from './platform/chromium/ChromiumDesktop.ts';
import { start } from './start.ts';

// A closed pipe (`lumari | head`) makes every write fail. Left uncaught, that error would be logged to the same pipe,
// and so on for ever. The log files still get every line.
for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {});

await start(new ChromiumDesktop(import.meta.dirname));

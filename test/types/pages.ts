// Compiled with the pages. A dependency of the shell's declarations could silently bring Node's types along.

// @ts-expect-error: pages have no Node globals.
export type NodeProcess = typeof process;
// @ts-expect-error: each page declares the API of its own bridge.
export type AnyDesktopApi = typeof desktopApi;

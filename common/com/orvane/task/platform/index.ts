export * from './Tools.ts';
export * from './ToolsManager.ts';

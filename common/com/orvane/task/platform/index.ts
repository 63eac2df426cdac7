export * from './PlatformUtils.ts';
export * from './Tools.ts';
export * from './ToolsManager.ts';

export * from './CompatibilityHints.ts';
export * from './Configurator.ts';
export * from './HostInfo.ts';
export * from './Numbers.ts';
export * from './Strings.ts';
export * from './StringTokenizer.ts';
export * from './Uris.ts';

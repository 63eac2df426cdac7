export * from './LunarDateYMD.ts';

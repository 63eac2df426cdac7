export * from './Lunar.ts';
export * from './LunarUtil.ts';
export * from './SolarTerms.ts';

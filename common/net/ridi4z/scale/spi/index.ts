export { DefaultLeapSecondProviderSPI } from './DefaultLeapSecondProviderSPI.ts';
export type { LeapSecondProvider } from './LeapSecondProvider.ts';

export { AstronomicalSeason } from './AstronomicalSeason.ts';
export { AstroUtils } from './AstroUtils.ts';
export { EquatorialCoordinates } from './EquatorialCoordinates.ts';
export { GeoLocation } from './GeoLocation.ts';
export { JulianDay } from './JulianDay.ts';
export { MoonPhase } from './MoonPhase.ts';
export { SkyPosition } from './SkyPosition.ts';

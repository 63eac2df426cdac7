/** Trigonometry in degrees, the unit in which the astronomical series are published. */
const RADIANS_PER_DEGREE = Math.PI / 180;
const DEGREES_PER_RADIAN = 180 / Math.PI;

/** The sun's hour angle grows by one degree in four minutes. */
export const SECONDS_PER_DEGREE = 240;

export const toDegrees = (radians: number): number => radians * DEGREES_PER_RADIAN;
export const sin = (degrees: number): number => Math.sin(degrees * RADIANS_PER_DEGREE);
export const cos = (degrees: number): number => Math.cos(degrees * RADIANS_PER_DEGREE);
export const tan = (degrees: number): number => Math.tan(degrees * RADIANS_PER_DEGREE);
export const asin = (value: number): number => toDegrees(Math.asin(value));
export const acos = (value: number): number => toDegrees(Math.acos(value));
export const atan2 = (y: number, x: number): number => toDegrees(Math.atan2(y, x));

/** The same angle from 0 up to but excluding 360. */
export function normalizeAngle(degrees: number): number {
  const rest = degrees % 360;
  if (rest > 0) return rest;
  // Adding 360 to a tiny negative remainder rounds to 360.
  return (rest + 360) % 360;
}

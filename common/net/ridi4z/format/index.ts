export { DisplayElement } from './DisplayElement.ts';
export { DisplayMode } from './DisplayMode.ts';
export { Leniency } from './Leniency.ts';
export { NumberSystem } from './NumberSystem.ts';
export type { NumericalElement } from './NumericalElement.ts';
export { PredefinedKey } from './PredefinedKey.ts';

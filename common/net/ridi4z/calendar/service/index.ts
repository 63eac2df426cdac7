export { GenericDatePatterns } from './GenericDatePatterns.ts';
export { StdDateElement } from './StdDateElement.ts';
export { StdEnumDateElement } from './StdEnumDateElement.ts';
export { StdIntegerDateElement } from './StdIntegerDateElement.ts';
export { StdWeekdayElement } from './StdWeekdayElement.ts';

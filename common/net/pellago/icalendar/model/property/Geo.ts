/*
 * Holds a position and converts it to and from text of the form latitude;longitude. Text given to
 * the constructor goes through the `value` setter, which parses and checks it, while numbers are
 * stored as they are. With neither, the position stays 0;0.
 */
import { NumberFormatException } from '#core/errors.ts';
import type { ParameterList } from '../ParameterList.ts';
import { Property } from '../Property.ts';
import { NamedProperty, parametersOf, partsOf } from './kinds.ts';

/** A position in degrees north and east. */
export class Geo extends NamedProperty {
  latitude = 0;
  longitude = 0;

  constructor(text?: string | null);
  constructor(parameters: ParameterList, text: string | null);
  constructor(latitude: number, longitude: number);
  constructor(parameters: ParameterList, latitude: number, longitude: number);
  constructor(...args: readonly (ParameterList | string | number | null | undefined)[]) {
    super(Property.GEO, parametersOf(args), new.target);
    const [first, second] = partsOf(args);
    if (typeof first === 'string') this.value = first;
    else if (typeof first === 'number') [this.latitude, this.longitude] = [first, second as number];
  }

  get value(): string {
    return `${this.latitude};${this.longitude}`;
  }

  /** A single number is the longitude. */
  set value(text: string | null) {
    if (text === null) return;
    const end = text.indexOf(';');
    // Both numbers are parsed before either is assigned, so a bad one leaves the position
    // unchanged. For 48.5;2.25 `end` is 4. Without a semicolon it is -1, and `Math.max` makes the
    // latitude part empty, which counts as 0.
    [this.latitude, this.longitude] = [degrees(text.slice(0, Math.max(end, 0))), degrees(text.slice(end + 1))];
  }

  override validate(): void {}
}

function degrees(text: string): number {
  const value = Number(text);
  if (!Number.isFinite(value)) throw new NumberFormatException(`Invalid number format: '${text}'`);
  return value + 0; // adding 0 turns a negative zero into 0
}

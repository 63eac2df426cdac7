import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import { Timezone } from '../tz/Timezone.ts';
import { Attributes } from './Attributes.ts';
import { Leniency } from './Leniency.ts';

/** Returns the zone set in the attributes. If none is set, returns the system zone in lax mode and otherwise null. */
export function zoneIn(attributes: AttributeQuery): Timezone | null {
  if (attributes.contains(Attributes.TIMEZONE_ID)) return Timezone.of(attributes.get(Attributes.TIMEZONE_ID));
  return Leniency.isLax(attributes) ? Timezone.ofSystem() : null;
}

import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import { Timezone } from '../tz/Timezone.ts';
import { Attributes } from './Attributes.ts';
import { Leniency } from './Leniency.ts';

/** The zone that settings name. Without a name only lax ones mean the host's. */
export function zoneIn(attributes: AttributeQuery): Timezone | null {
  if (attributes.contains(Attributes.TIMEZONE_ID)) return Timezone.of(attributes.get(Attributes.TIMEZONE_ID));
  return Leniency.isLax(attributes) ? Timezone.ofSystem() : null;
}

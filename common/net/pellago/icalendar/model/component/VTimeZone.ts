/*
 * Models a time zone as a list of observances, each with its own onsets, and finds the one that
 * applies at a date by comparing their latest onsets. The observances live in the inherited part
 * list. Validation is split: the structure check covers the zone's own properties and each part,
 * and the method validator checks the properties that every part needs.
 */
import type { OVCalendar } from '#task/OVCalendar.ts';
import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import { ComponentList } from '../ComponentList.ts';
import { ValidationException, type Validator } from '../exceptions.ts';
import type { PropertyList } from '../PropertyList.ts';
import type { Method } from '../property/words.ts';
import { checkCounts } from './counts.ts';
import { NestingComponent } from './NestingComponent.ts';
import { Observance } from './Observance.ts';
import { withGetters } from './withGetters.ts';

/** A calendar's own definition of a time zone. */
export class VTimeZone extends withGetters(NestingComponent, ['timeZoneId', 'lastModified'], ['timeZoneUrl']) {
  constructor(properties?: PropertyList, observances?: ComponentList);
  constructor(observances: ComponentList);
  constructor(first?: PropertyList | ComponentList, second?: ComponentList) {
    // A component list in first place means that the properties were left out.
    const [properties, observances] = first instanceof ComponentList ? [undefined, first] : [first, second];
    super(Component.VTIMEZONE, ComponentFactory.instance, properties, observances);
  }

  get observances(): ComponentList {
    return this.parts;
  }

  set observances(observances: ComponentList) {
    this.parts = observances;
  }

  /** The observance in effect at the date. Before the first onset, that is the last one in the list. */
  getApplicableObservance(date: OVCalendar): Observance | null {
    let found: Observance | null = null;
    let latest = Number.NEGATIVE_INFINITY;
    for (const observance of this.observances.toArrayList()) {
      if (!(observance instanceof Observance)) continue;
      const onset = observance.getLatestOnset(date)?.getTimeInMillis() ?? Number.NEGATIVE_INFINITY;
      // The latest onset wins. If standard time last began in November and daylight time in March,
      // a date in July gets daylight time. On a tie the earlier entry stays. While no onset has
      // been found, each observance replaces the one before it, which gives the fallback to the
      // last in the list. The result is null only if the list holds no observance.
      if (onset > latest || latest === Number.NEGATIVE_INFINITY) [found, latest] = [observance, onset];
    }
    return found;
  }

  /** The rules are the same for every method. */
  override getValidator(_method: Method): Validator {
    return {
      validate: () => {
        for (const { properties } of this.observances.toArrayList()) {
          checkCounts(properties, '1 DTSTART TZOFFSETFROM TZOFFSETTO ? TZNAME');
        }
      },
    };
  }

  protected override validateStructure(recurse: boolean): void {
    checkCounts(this.properties, '1 TZID ? LAST-MODIFIED TZURL');
    const { STANDARD, DAYLIGHT } = Observance;
    const observances = this.observances.toArrayList();
    // One of the two kinds is enough, so a zone without daylight time is valid.
    if (!observances.some(({ name }) => name === STANDARD || name === DAYLIGHT)) {
      throw new ValidationException(`Sub-components [${STANDARD},${DAYLIGHT}] must be specified at least once`);
    }
    for (const observance of observances) observance.validate(recurse);
  }
}

/*
 * Models a venue, whose rules lie entirely in its property counts and don't depend on the method.
 * It adds no typed getters, so its properties are read by name.
 */
import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import type { Validator } from '../exceptions.ts';
import type { PropertyList } from '../PropertyList.ts';
import type { Method } from '../property/words.ts';
import { CalendarComponent } from './CalendarComponent.ts';
import { checkCounts } from './counts.ts';

/** A place where events are held. */
export class VVenue extends CalendarComponent {
  constructor(properties?: PropertyList) {
    super(Component.VVENUE, properties, ComponentFactory.instance);
  }

  override getValidator(_method: Method): Validator {
    return CalendarComponent.EMPTY_VALIDATOR;
  }

  protected override validateStructure(): void {
    // UID has no star here, so relaxed validation requires it as well.
    checkCounts(
      this.properties,
      `1 UID
       ? NAME DESCRIPTION STREET-ADDRESS EXTENDED-ADDRESS LOCALITY REGION COUNTRY POSTAL-CODE TZID GEO LOCATION-TYPE
         CATEGORIES DTSTAMP CREATED LAST-MODIFIED`,
    );
  }
}

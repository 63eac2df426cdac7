/*
 * Models spans of busy time whose free times are nested components. The outer class stores its
 * free times in the part list it inherits and exposes that list under its own name. Each class
 * checks its own property counts, and both share a helper that rejects whole-day values where a
 * time of day is needed.
 */
import { AbstractParameter } from '../AbstractParameter.ts';
import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import type { ComponentList } from '../ComponentList.ts';
import { ValidationException } from '../exceptions.ts';
import { Property } from '../Property.ts';
import { PropertyList } from '../PropertyList.ts';
import { ICalValue } from '../parameter/ICalValue.ts';
import { DtStamp } from '../property/utcDates.ts';
import { checkCounts } from './counts.ts';
import { NestingComponent } from './NestingComponent.ts';

const { DTEND, DTSTART, DURATION } = Property;

/** A span in which a person is busy, except during its `Available` components. */
export class VAvailability extends NestingComponent {
  /**
   * The default is evaluated on each call, so components built without a list never share one.
   */
  constructor(properties = stamped(), available?: ComponentList) {
    super(Component.VAVAILABILITY, ComponentFactory.instance, properties, available);
  }

  get available(): ComponentList {
    return this.parts;
  }

  set available(available: ComponentList) {
    this.parts = available;
  }

  protected override validateStructure(): void {
    for (const part of this.available.toArrayList()) this.assertKind(part, Component.AVAILABLE);
    checkCounts(this.properties, '1 DTSTART DTSTAMP UID');
    assertTime(this, DTSTART);
    // A lookup shows only that a DTEND exists; the count then rejects a second one.
    if (this.getProperty(DTEND)) {
      checkCounts(this.properties, '1 DTEND');
      assertTime(this, DTEND);
      if (this.getProperty(DURATION)) {
        throw new ValidationException(`Only one of Property [${DTEND}] or [${DURATION} must appear a VAVAILABILITY`);
      }
    }
    checkCounts(this.properties, '? BUSYTYPE CREATED LAST-MODIFIED ORGANIZER SEQUENCE SUMMARY URL');
  }
}

/** A free time within a `VAvailability`. */
export class Available extends Component {
  constructor(properties = new PropertyList()) {
    super(Component.AVAILABLE, properties, ComponentFactory.instance);
  }

  protected override validateStructure(): void {
    checkCounts(this.properties, '1 DTSTART DTSTAMP UID');
    assertTime(this, DTSTART);
    checkCounts(this.properties, '? CREATED LAST-MODIFIED RECURRENCE-ID RRULE SUMMARY');
    // The choice makes an end compulsory: without a DTEND, exactly one DURATION must be there. The
    // type check after it passes when DTEND is missing.
    checkCounts(this.properties, this.getProperty(DTEND) ? '1 DTEND' : '1 DURATION');
    assertTime(this, DTEND);
  }
}

function stamped(): PropertyList {
  const properties = new PropertyList();
  properties.add(new DtStamp());
  return properties;
}

/**
 * Rejects a property only if its VALUE parameter is DATE. A missing property or parameter passes,
 * so presence has to be checked separately through `checkCounts`.
 */
function assertTime(component: Component, name: string): void {
  if (!component.getProperty(name)?.getParameter(AbstractParameter.VALUE)?.equals(ICalValue.DATE)) return;
  throw new ValidationException(`Property [${name}] must be a ${ICalValue.DATE_TIME}`);
}

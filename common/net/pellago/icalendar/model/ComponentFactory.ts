/*
 * Maps a component name to the class that represents it and creates the instance. A call with
 * nested components takes a separate, stricter path; otherwise the name is looked up in the table
 * of known classes, and then the experimental and relaxed rules decide. One shared instance is
 * available for callers.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { CompatibilityHints } from '../util/CompatibilityHints.ts';
import { Component, type ComponentMaker } from './Component.ts';
import type { ComponentList } from './ComponentList.ts';
import { Daylight, Observance, Standard } from './component/Observance.ts';
import { VAlarm } from './component/VAlarm.ts';
import { Available, VAvailability } from './component/VAvailability.ts';
import { VEvent } from './component/VEvent.ts';
import { VFreeBusy } from './component/VFreeBusy.ts';
import { VJournal } from './component/VJournal.ts';
import { VTimeZone } from './component/VTimeZone.ts';
import { VToDo } from './component/VToDo.ts';
import { VVenue } from './component/VVenue.ts';
import { XComponent } from './component/XComponent.ts';
import { PropertyList } from './PropertyList.ts';

const factory = once(() => new ComponentFactory());

const classes = once(
  () =>
    new Map<string, new (properties: PropertyList) => Component>([
      [Component.VALARM, VAlarm],
      [Component.VEVENT, VEvent],
      [Component.VFREEBUSY, VFreeBusy],
      [Component.VJOURNAL, VJournal],
      [Component.VTODO, VToDo],
      [Observance.STANDARD, Standard],
      [Observance.DAYLIGHT, Daylight],
      [Component.VTIMEZONE, VTimeZone],
      [Component.VVENUE, VVenue],
      [Component.VAVAILABILITY, VAvailability],
      [Component.AVAILABLE, Available],
    ]),
);

/**
 * Creates components by case-sensitive name. An X- name, or any unknown name under relaxed parsing, gives an
 * `XComponent`.
 */
export class ComponentFactory implements ComponentMaker {
  static get instance(): ComponentFactory {
    return factory();
  }

  /** Only VTIMEZONE and VEVENT accept nested components here. */
  createComponent(name: string, properties = new PropertyList(), parts: ComponentList | null = null): Component {
    const illegal = () => new IllegalArgumentException(`Illegal component [${name}]`);
    // Any list takes this branch, even an empty one, so VALARM with an empty list throws. Relaxed
    // parsing has no effect here.
    if (parts) {
      if (name === Component.VTIMEZONE) return new VTimeZone(properties, parts);
      if (name === Component.VEVENT) return new VEvent(properties, parts);
      throw illegal();
    }
    // The lookup is exact, so "vevent" isn't found and counts as an unknown name.
    const Known = classes().get(name);
    if (Known) return new Known(properties);
    // The length check demands something after the prefix: X-FOO passes, but a bare X- is treated
    // like any other unknown name.
    const isExperimental = name.startsWith(Component.EXPERIMENTAL_PREFIX) && name.length > 2;
    if (isExperimental || CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING)) {
      return new XComponent(name, properties);
    }
    throw illegal();
  }
}

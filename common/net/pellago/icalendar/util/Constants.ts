import type { Property } from '../model/Property.ts';

interface PropertyClass {
  constantOf?(text: string | null): Property | undefined;
}

/** Interns property values, so that thousands of events share one "TRANSP:OPAQUE". */
export class Constants {
  private constructor() {}

  /** The constant that equals the property, or the property itself. */
  static forProperty(property: Property): Property {
    const constant = (property.constructor as PropertyClass).constantOf?.(property.value);
    return constant?.equals(property) ? constant : property;
  }
}

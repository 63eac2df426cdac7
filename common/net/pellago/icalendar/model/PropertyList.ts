import { IllegalArgumentException } from '#core/errors.ts';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import { isSameName } from './Content.ts';
import { Property } from './Property.ts';

/** The properties of a calendar or component, in the order in which they came. */
export class PropertyList extends CustomArrayList<Property> {
  /** Empty (a number is the expected size), or with a copy of every property of another list. */
  constructor(source?: PropertyList | number) {
    super();
    if (source instanceof PropertyList) for (const property of source.toArrayList()) this.add(property.copy());
  }

  getProperty(name: string): Property | null {
    return this.toArrayList().find((property) => isSameName(property.name, name)) ?? null;
  }

  getProperties(name: string): PropertyList {
    const found = new PropertyList();
    found.addAll(this.toArrayList().filter((property) => isSameName(property.name, name)));
    return found;
  }

  override add(property: Property): boolean {
    if (!(property instanceof Property)) throw new IllegalArgumentException('Argument not a Property');
    return super.add(property);
  }

  override toString(): string {
    return this.toArrayList().join('');
  }
}

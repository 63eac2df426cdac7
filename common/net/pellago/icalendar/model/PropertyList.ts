import { IllegalArgumentException } from '#core/errors.ts';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import { isSameName } from './Content.ts';
import { Property } from './Property.ts';

/** An ordered list of properties. Lookups by name ignore case. */
export class PropertyList extends CustomArrayList<Property> {
  /** Creates an empty list (a number is only a capacity hint), or a deep copy of another list. */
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

import { once } from '#core/once.ts';
import { PropertyList } from './PropertyList.ts';

const noProperties = once(() => new PropertyList());

/** Finds the properties of a list by the value of one of their parameters, as the list was when this was made. */
export class IndexedPropertyList {
  private readonly index = new Map<string | null, PropertyList>();

  constructor(list: PropertyList, parameterName: string) {
    for (const property of list.toArrayList()) {
      for (const { value } of property.getParameters(parameterName)) {
        let found = this.index.get(value);
        if (!found) this.index.set(value, (found = new PropertyList()));
        found.add(property);
      }
    }
  }

  static get EMPTY_LIST(): PropertyList {
    return noProperties();
  }

  /** The index's own list: read it, don't change it. */
  getProperties(paramValue: string | null): PropertyList {
    return this.index.get(paramValue) ?? IndexedPropertyList.EMPTY_LIST;
  }

  getProperty(paramValue: string | null) {
    return this.getProperties(paramValue).toArrayList()[0] ?? null;
  }
}

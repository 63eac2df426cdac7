import { once } from '#core/once.ts';
import { PropertyList } from './PropertyList.ts';

const noProperties = once(() => new PropertyList());

/** Indexes properties by the value of one parameter. Later changes to the list aren't reflected. */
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

  /** Returns the index's internal list, which must not be modified. */
  getProperties(paramValue: string | null): PropertyList {
    return this.index.get(paramValue) ?? IndexedPropertyList.EMPTY_LIST;
  }

  getProperty(paramValue: string | null) {
    return this.getProperties(paramValue).toArrayList()[0] ?? null;
  }
}

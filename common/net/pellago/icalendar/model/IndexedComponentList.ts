import { once } from '#core/once.ts';
import type { Component } from './Component.ts';
import { ComponentList } from './ComponentList.ts';

const noComponents = once(() => new ComponentList());

/** Indexes components by the value of one property. Later changes to the list aren't reflected. */
export class IndexedComponentList {
  private readonly index = new Map<string | null, ComponentList>();

  constructor(list: ComponentList, propertyName: string) {
    for (const component of list.toArrayList()) {
      for (const { value } of component.getProperties(propertyName).toArrayList()) {
        let found = this.index.get(value);
        if (!found) this.index.set(value, (found = new ComponentList()));
        found.add(component);
      }
    }
  }

  static get EMPTY_LIST(): ComponentList {
    return noComponents();
  }

  /** Returns the index's internal list, which must not be modified. */
  getComponents(value: string | null): ComponentList {
    return this.index.get(value) ?? IndexedComponentList.EMPTY_LIST;
  }

  getComponent(value: string | null): Component | null {
    return this.getComponents(value).toArrayList()[0] ?? null;
  }
}

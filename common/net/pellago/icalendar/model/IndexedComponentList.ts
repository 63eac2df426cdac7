import { once } from '#core/once.ts';
import type { Component } from './Component.ts';
import { ComponentList } from './ComponentList.ts';

const noComponents = once(() => new ComponentList());

/** Finds the components of a list by the value of one of their properties, as the list was when this was made. */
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

  /** The index's own list: read it, don't change it. */
  getComponents(value: string | null): ComponentList {
    return this.index.get(value) ?? IndexedComponentList.EMPTY_LIST;
  }

  getComponent(value: string | null): Component | null {
    return this.getComponents(value).toArrayList()[0] ?? null;
  }
}

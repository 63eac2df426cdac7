import { IllegalArgumentException } from '#core/errors.ts';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import { Component } from './Component.ts';

/** The components of a calendar or of another component, in the order in which they came. Names count exactly. */
export class ComponentList extends CustomArrayList<Component> {
  /** Empty (a number is the expected size), or with a copy of every component of another list. */
  constructor(source?: ComponentList | number) {
    super();
    if (source instanceof ComponentList) for (const component of source.toArrayList()) this.add(component.copy());
  }

  getComponent(name: string): Component | null {
    return this.toArrayList().find((component) => component.name === name) ?? null;
  }

  getComponents(name: string): ComponentList {
    const found = new ComponentList();
    found.addAll(this.toArrayList().filter((component) => component.name === name));
    return found;
  }

  override add(component: Component): boolean {
    if (!(component instanceof Component)) throw new IllegalArgumentException('Argument not a Component');
    return super.add(component);
  }

  override toString(): string {
    return this.toArrayList().join('');
  }
}

import { IllegalArgumentException } from '#core/errors.ts';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import { Component } from './Component.ts';

/** An ordered list of components. Lookups by name are case-sensitive. */
export class ComponentList extends CustomArrayList<Component> {
  /** Creates an empty list (a number is only a capacity hint), or a deep copy of another list. */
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

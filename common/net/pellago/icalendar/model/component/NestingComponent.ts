import type { Component, ComponentMaker } from '../Component.ts';
import { ComponentList } from '../ComponentList.ts';
import { ValidationException } from '../exceptions.ts';
import type { PropertyList } from '../PropertyList.ts';
import { CalendarComponent } from './CalendarComponent.ts';

/** A component that contains other components. Each subclass exposes `parts` under its own name. */
export abstract class NestingComponent extends CalendarComponent {
  constructor(
    name: string,
    factory: ComponentMaker,
    properties?: PropertyList,
    public parts = new ComponentList(),
  ) {
    super(name, properties, factory);
  }

  override toString(): string {
    return this.serialise(this.parts);
  }

  override copy(): Component {
    return Object.assign(super.copy(), { parts: new ComponentList(this.parts) });
  }

  override equals(other: unknown): boolean {
    return super.equals(other) && this.parts === (other as NestingComponent).parts;
  }

  /** The parser accepts any nested component, so the type has to be checked here. */
  protected assertKind(part: Component, kind: string): void {
    if (part.name !== kind) throw new ValidationException(`Component [${part.name}] may not occur in ${this.name}`);
  }
}

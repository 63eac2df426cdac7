import { IllegalArgumentException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { AbstractParameter } from './AbstractParameter.ts';
import { isSameName } from './Content.ts';

/** Most properties have no parameters, so their lists share this empty array until the first `add`. */
const EMPTY = Object.freeze([]) as unknown as AbstractParameter[];

/** The ordered parameters of one property. A name may occur more than once. */
export class ParameterList implements Iterable<AbstractParameter> {
  private members = EMPTY;

  /** Creates an empty list or a deep copy. The list is always modifiable; the flag is ignored. */
  constructor(source?: ParameterList | boolean, _unmodifiable = false) {
    if (source instanceof ParameterList) this.members = source.members.map((parameter) => parameter.copy());
  }

  getParameter(name: string): AbstractParameter | null {
    return this.members.find((parameter) => isSameName(parameter.name, name)) ?? null;
  }

  getParameters(name: string): ParameterList {
    const found = new ParameterList();
    found.members = this.members.filter((parameter) => isSameName(parameter.name, name));
    return found;
  }

  add(parameter: AbstractParameter): boolean {
    if (!(parameter instanceof AbstractParameter)) throw new IllegalArgumentException('Trying to add null Parameter');
    if (this.members === EMPTY) this.members = [];
    this.members.push(parameter);
    return true;
  }

  /** Removes all parameters with the same name, then appends this one. */
  replace(parameter: AbstractParameter): boolean {
    this.removeAll(parameter.name);
    return this.add(parameter);
  }

  get isEmpty(): boolean {
    return this.members.length === 0;
  }

  iterator(): Iterator<AbstractParameter> {
    return this.members[Symbol.iterator]();
  }

  [Symbol.iterator](): Iterator<AbstractParameter> {
    return this.iterator();
  }

  remove(parameter: AbstractParameter): boolean {
    const at = this.members.findIndex((member) => member.equals(parameter));
    if (at >= 0) this.members.splice(at, 1);
    return at >= 0;
  }

  removeAll(name: string): void {
    if (this.getParameter(name)) this.members = this.members.filter((parameter) => !isSameName(parameter.name, name));
  }

  size(): number {
    return this.members.length;
  }

  toString(): string {
    return this.members.map((parameter) => `;${parameter}`).join('');
  }

  equals(other: unknown): boolean {
    return (
      this === other ||
      (other instanceof ParameterList &&
        other.members.length === this.members.length &&
        this.members.every((parameter, i) => parameter.equals(other.members[i])))
    );
  }

  hashCode(): number {
    return hashOf(1, ...this.members.map((parameter) => parameter.hashCode()));
  }

  freeze(): this {
    Object.freeze(this.members);
    return Object.freeze(this);
  }
}

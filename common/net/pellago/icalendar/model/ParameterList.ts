import { IllegalArgumentException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { AbstractParameter } from './AbstractParameter.ts';
import { isSameName } from './Content.ts';

/** Most properties have no parameters: their lists begin with this array, and get one of their own when they need it. */
const NONE = Object.freeze([]) as unknown as AbstractParameter[];

/** The parameters of one property, in the order in which they came; a name may come more than once. */
export class ParameterList implements Iterable<AbstractParameter> {
  private members = NONE;

  /** Empty, or with a copy of every parameter of another list. Either takes changes, whatever the flag says. */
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
    if (this.members === NONE) this.members = [];
    this.members.push(parameter);
    return true;
  }

  /** Puts the parameter at the end, in place of all others of its name. */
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

import type { Rows } from './VirtualList.tsx';

/** The indexes of a list's current order, by the rows' keys. */
export type Order = ReadonlyMap<string | number, number>;

export const orderOf = ({ count, keyAt }: Rows): Order =>
  new Map(Array.from({ length: count }, (_, index) => [keyAt(index), index]));

/** A list's rows as they were when the user began to tick them by mouse. Parameters called `index` refer to them. */
export class HeldRows {
  constructor(
    readonly rows: Rows,
    /** The rows that have been clicked since, and whether the last click ticked them. */
    private readonly clicked: ReadonlyMap<number, boolean> = new Map(),
  ) {}

  withClick(index: number, isTicked: boolean): HeldRows {
    return new HeldRows(this.rows, new Map(this.clicked).set(index, isTicked));
  }

  /** Whether the row is missing from the current order, or has been ticked and has another place there. */
  isLeaving(index: number, order: Order): boolean {
    const isTicked = this.clicked.get(index);
    if (isTicked === false || !this.rows.isFocusable(index)) return false;
    return isTicked ? !this.#keepsPlace(index, order) : !order.has(this.rows.keyAt(index));
  }

  /** The row from which Tab and the arrow keys go on: the one after this, unless this is open and stays. */
  nextAfter(index: number, isChecked: boolean, order: Order): number {
    if (!isChecked && this.#keepsPlace(index, order)) return index;
    return this.#nearestUnclicked(index, order) ?? index;
  }

  /** By how many rows the current order has shifted those that haven't been clicked, near this one. */
  shiftAt(index: number, order: Order): number {
    const near = this.#nearestUnclicked(index, order) ?? index;
    return (this.#currentIndex(near, order) ?? near) - near;
  }

  #currentIndex(index: number, order: Order): number | undefined {
    return order.get(this.rows.keyAt(index));
  }

  /** Whether no row below this one has come to lie above it. Those that haven't been clicked keep their order. */
  #keepsPlace(index: number, order: Order): boolean {
    const current = this.#currentIndex(index, order) ?? -1;
    const ticked = [...this.clicked.keys()].filter((other) => this.clicked.get(other));
    const below = [this.#nearestUnclicked(index, order) ?? index, ...ticked].filter((other) => other > index);
    return current >= 0 && below.every((other) => (this.#currentIndex(other, order) ?? Infinity) > current);
  }

  /** Looks in the row's section, first below it. */
  #nearestUnclicked(from: number, order: Order): number | undefined {
    const { count, keyAt, isFocusable } = this.rows;
    for (const step of [1, -1]) {
      for (let index = from; index >= 0 && index < count && isFocusable(index); index += step) {
        if (!this.clicked.has(index) && order.has(keyAt(index))) return index;
      }
    }
  }
}

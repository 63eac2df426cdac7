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
    return isTicked ? !this.#keepsPlace(index, order) : !this.#isIn(order, index);
  }

  /** The row from which Tab and the arrow keys go on: the one after this, unless this is open and stays. */
  nextAfter(index: number, isChecked: boolean, order: Order): number {
    if (!isChecked && this.#keepsPlace(index, order)) return index;
    return this.#nearestUnclicked(index, order) ?? index;
  }

  /** By how many rows the current order has shifted those that haven't been clicked, near this one. */
  shiftAt(index: number, order: Order): number {
    const near = this.#nearestUnclicked(index, order);
    return near === undefined ? 0 : this.#indexIn(order, near) - near;
  }

  /** Whether the rows below this one are still there. The first that hasn't been clicked stands for those after it. */
  #keepsPlace(index: number, order: Order): boolean {
    if (!this.#isIn(order, index)) return false;
    for (let below = index + 1; below < this.rows.count && this.rows.isFocusable(below); below++) {
      if (this.#indexIn(order, below) < this.#indexIn(order, index)) return false;
      if (!this.clicked.has(below) && this.#isIn(order, below)) return true;
    }
    return true;
  }

  /** Looks in the row's section, first below it. */
  #nearestUnclicked(from: number, order: Order): number | undefined {
    for (const step of [1, -1]) {
      for (let index = from; index >= 0 && index < this.rows.count; index += step) {
        // A heading at the top of the window stays with the rows below it.
        if (index !== from && !this.rows.isFocusable(index)) break;
        if (!this.clicked.has(index) && this.#isIn(order, index)) return index;
      }
    }
  }

  #isIn(order: Order, index: number): boolean {
    return order.has(this.rows.keyAt(index));
  }

  /** A missing row counts as being at the end. */
  #indexIn(order: Order, index: number): number {
    return order.get(this.rows.keyAt(index)) ?? order.size;
  }
}

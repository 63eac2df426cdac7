import type { Rows } from './VirtualList.tsx';

/** The indexes of a list's current order, by the rows' keys. */
export type Order = ReadonlyMap<string | number, number>;

export const orderOf = ({ count, keyAt }: Rows): Order =>
  new Map(Array.from({ length: count }, (_, index) => [keyAt(index), index]));

/**
 * A list's rows in an earlier order, such as that in which the user began to tick them by mouse. Parameters called `index`
 * refer to it.
 */
export class EarlierRows {
  constructor(
    readonly rows: Rows,
    /** The rows that have been clicked since, and whether the last click ticked them. */
    private readonly clicked: ReadonlyMap<number, boolean> = new Map(),
  ) {}

  withClick(index: number, isTicked: boolean): EarlierRows {
    return new EarlierRows(this.rows, new Map(this.clicked).set(index, isTicked));
  }

  /**
   * Whether the row has been ticked and has another place in the current order, or is missing there. A row that has been
   * unticked isn't leaving.
   */
  isLeaving(index: number, order: Order): boolean {
    const isTicked = this.clicked.get(index);
    if (isTicked === false || !this.rows.isFocusable(index)) return false;
    return isTicked ? !this.#keepsPlace(index, order) : !this.#isIn(order, index);
  }

  /**
   * The row from which Tab and the arrow keys go on after this one: the row itself, unless it has just been completed or
   * has left its place, or else the nearest in its section that hasn't been clicked. Those below it come first.
   */
  nextAfter(index: number, isChecked: boolean, order: Order): number | undefined {
    const isDone = isChecked && this.clicked.has(index);
    if (!isDone && !this.isLeaving(index, order) && this.#keepsNeighbours(index, order)) return index;
    return this.withClick(index, true).#nearestUnclicked(index, order);
  }

  /** Where that row is in the current order. Without one, it is whichever has taken this row's place. */
  goOnFrom(index: number, order: Order): number {
    const next = this.nextAfter(index, false, order);
    return next === undefined ? index : this.#indexIn(order, next);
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

  /** Whether the row is still there, one place further up, or between the nearest ones that haven't been clicked. */
  #keepsNeighbours(index: number, order: Order): boolean {
    const place = this.#indexIn(order, index);
    if (place === index || place === index - 1) return true;
    const isNeighbour = (at: number) => !this.clicked.has(at) && this.#isIn(order, at);
    let above = index - 1;
    while (above >= 0 && !isNeighbour(above)) above--;
    let below = index + 1;
    while (below < this.rows.count && !isNeighbour(below)) below++;
    const start = above < 0 ? -1 : this.#indexIn(order, above);
    // If there is none below, the row mustn't be further from the one above, for instance below a new heading.
    const end = below < this.rows.count ? this.#indexIn(order, below) : start + index - above + 1;
    // If the neighbours have changed places, one of them has moved, not this row.
    return end < start || (start < place && place < end);
  }

  /** Looks in the row's section, first below it. */
  #nearestUnclicked(from: number, order: Order): number | undefined {
    for (const step of [1, -1]) {
      for (let index = from; index >= 0 && index < this.rows.count; index += step) {
        // The search can start at a heading, the first visible row, but doesn't go past the next one.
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

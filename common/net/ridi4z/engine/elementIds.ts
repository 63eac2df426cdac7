let issued = 0;

/** The next free number for an element that equals no earlier one. Chronologies keep arrays by it, so it stays small. */
export function newElementId(): number {
  return issued++;
}

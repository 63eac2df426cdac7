let nextId = 0;

/** Returns the next unused element id. Ids are sequential because chronologies use them as array indexes. */
export function newElementId(): number {
  return nextId++;
}

/** Null-safe array accessors. */
export class ListUtils {
  private constructor() {}

  static getSize(list: readonly unknown[] | null | undefined): number {
    return list?.length ?? 0;
  }

  /**
   * A negative or too large position gives null, as does an element that is undefined.
   */
  static get<E>(list: readonly E[] | null | undefined, position: number): E | null {
    return list?.[position] ?? null;
  }
}

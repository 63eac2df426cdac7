import { naturalOrder } from '#core/comparing.ts';
import { GeneralException, IllegalArgumentException } from '#core/errors.ts';
import type { Int64 } from '#core/Int64.ts';

interface MutableArray<T> {
  readonly length: number;
  [index: number]: T;
}

/** Bounds-checked helpers for copying, searching, sorting and formatting arrays. */
export class Arrays {
  private constructor() {}

  /** Handles overlapping ranges within the same array. */
  static arraycopy<T>(
    src: ArrayLike<T> | null,
    srcPos: number,
    dst: MutableArray<T> | null,
    dstPos: number,
    length: number,
  ): void {
    if (src == null) throw new GeneralException('src == null');
    if (dst == null) throw new GeneralException('dst == null');
    if (srcPos < 0 || dstPos < 0 || length < 0 || srcPos > src.length - length || dstPos > dst.length - length) {
      throw new GeneralException(
        `ArrayIndexOutOfBoundsException src.length=${src.length} srcPos=${srcPos}` +
          ` dst.length=${dst.length} dstPos=${dstPos} length=${length}`,
      );
    }
    if (src === dst && srcPos < dstPos) {
      for (let i = length - 1; i >= 0; i--) dst[dstPos + i] = src[srcPos + i];
    } else {
      for (let i = 0; i < length; i++) dst[dstPos + i] = src[srcPos + i];
    }
  }

  /** Formats as "[1, -2, 3]". */
  static toString(a?: ArrayLike<unknown> | null): string {
    return a == null ? 'null' : `[${Array.from(a).join(', ')}]`;
  }

  /** Copies an array of characters, truncated or padded with "\0" to `newLength`. */
  static copyOf(original: readonly string[], newLength: number): string[] {
    return Array.from({ length: newLength }, (_, i) => original[i] ?? '\0');
  }

  /** Returns the key's index in a sorted array, or -(insertion point) - 1 if it isn't found. */
  static binarySearch(a: ArrayLike<Int64>, key: Int64): number;
  static binarySearch(a: ArrayLike<Int64>, fromIndex: number, toIndex: number, key: Int64): number;
  static binarySearch(a: ArrayLike<Int64>, ...args: [Int64] | [number, number, Int64]): number {
    const [fromIndex, toIndex, key] = args.length === 1 ? [0, a.length, args[0]] : args;
    if (fromIndex > toIndex) throw new IllegalArgumentException(`fromIndex(${fromIndex}) > toIndex(${toIndex})`);
    if (fromIndex < 0) throw new GeneralException(`ArrayIndexOutOfBoundsException:${fromIndex}`);
    if (toIndex > a.length) throw new GeneralException(`ArrayIndexOutOfBoundsException:${toIndex}`);
    let low = fromIndex;
    let high = toIndex - 1;
    while (low <= high) {
      const mid = (low + high) >>> 1;
      if (a[mid] < key) low = mid + 1;
      else if (a[mid] > key) high = mid - 1;
      else return mid;
    }
    return -(low + 1);
  }

  static asList<T>(objects: Iterable<T>): T[] {
    return [...objects];
  }

  /** Stably sorts the range [lo, hi) in place, in natural order. The work array arguments are ignored. */
  static sort<T>(a: T[] | null, lo = 0, hi = a?.length ?? 0, ..._work: unknown[]): void {
    if (!a || lo < 0 || lo > hi || hi > a.length) throw new GeneralException('fc');
    if (lo === 0 && hi === a.length) a.sort(naturalOrder);
    else Arrays.arraycopy(a.slice(lo, hi).sort(naturalOrder), 0, a, lo, hi - lo);
  }
}

import { AdjustableElement } from './AdjustableElement.ts';

/** The base of the elements of an ISO date that can't be rounded, such as months and weeks. */
export abstract class AbstractDateElement<V> extends AdjustableElement<V> {
  override isDateElement(): boolean {
    return true;
  }
}

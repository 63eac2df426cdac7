import { AdjustableElement } from './AdjustableElement.ts';

/** The base of the elements of an ISO date that are no plain numbers. */
export abstract class AbstractDateElement<V> extends AdjustableElement<V> {
  override isDateElement(): boolean {
    return true;
  }
}

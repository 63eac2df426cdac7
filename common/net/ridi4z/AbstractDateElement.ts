import { AdjustableElement } from './AdjustableElement.ts';

/** The base class of ISO date elements that can't be rounded, such as months and weeks. */
export abstract class AbstractDateElement<V> extends AdjustableElement<V> {
  override isDateElement(): boolean {
    return true;
  }
}

import { DisplayElement } from './format/DisplayElement.ts';

/** The base of the elements of an ISO date. */
export abstract class AbstractDateElement<V> extends DisplayElement<V> {
  override isDateElement(): boolean {
    return true;
  }
}

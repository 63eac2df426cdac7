import { once } from '#core/once.ts';
import { DisplayElement } from './format/DisplayElement.ts';
import { PlainTime } from './PlainTime.ts';

/** The element of the whole time of day. */
export class TimeElement extends DisplayElement<PlainTime> {
  private static readonly instance = once(
    () => new TimeElement('WALL_TIME', PlainTime, PlainTime.MIN, PlainTime.of(23, 59, 59, 999_999_999)),
  );

  static get INSTANCE(): TimeElement {
    return TimeElement.instance();
  }

  override isTimeElement(): boolean {
    return true;
  }
}

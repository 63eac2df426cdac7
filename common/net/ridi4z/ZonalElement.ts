import { required } from '#core/required.ts';
import { DisplayElement } from './format/DisplayElement.ts';
import { Timezone } from './tz/Timezone.ts';
import type { TZID } from './tz/TZID.ts';
import { ZonalOffset } from './tz/ZonalOffset.ts';
import { ZonalQuery } from './ZonalQuery.ts';

/** An element of local dates and times. To get it from an instant, add a zone: `moment.get(PlainDate.YEAR.atUTC())`. */
export abstract class ZonalElement<V> extends DisplayElement<V> {
  in(tz: Timezone): ZonalQuery<V> {
    return new ZonalQuery(this, tz);
  }

  inTimezone(tzid: TZID): ZonalQuery<V> {
    return this.in(Timezone.of(tzid));
  }

  /** Like `in`, with the system zone. */
  inStdTimezone(): ZonalQuery<V> {
    return this.in(Timezone.ofSystem());
  }

  at(offset: ZonalOffset): ZonalQuery<V> {
    return new ZonalQuery(this, required(offset, 'Missing timezone offset.'));
  }

  atUTC(): ZonalQuery<V> {
    return this.at(ZonalOffset.UTC);
  }
}

/*
 * Turns the elements read by a parser into a `Moment`. POSIX seconds win if they are present.
 * Otherwise a local timestamp is built, resolved in a time zone, and moved on by one second if the
 * entity carries the leap second flag. Both paths end in `transformForParse` with the time scale
 * from the attributes, which is UTC by default.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { isWholeMinutes } from '../../base/localTime.ts';
import { TimeUnit } from '../../custom/TimeUnit.ts';
import type { AttributeQuery } from '../../engine/AttributeQuery.ts';
import type { ChronoEntity } from '../../engine/ChronoEntity.ts';
import { chronoMerger } from '../../engine/ChronoMerger.ts';
import { FlagElement } from '../../engine/FlagElement.ts';
import { Attributes } from '../../format/Attributes.ts';
import { Moment } from '../../Moment.ts';
import { PlainTimestamp } from '../../PlainTimestamp.ts';
import { SI } from '../../SI.ts';
import { LeapSeconds } from '../../scale/LeapSeconds.ts';
import { TimeScale } from '../../scale/TimeScale.ts';
import { OverlapResolver } from '../../tz/OverlapResolver.ts';
import { Timezone } from '../../tz/Timezone.ts';

type Parsed = ChronoEntity<unknown>;

/** Creates an instant from parsed POSIX seconds, or from a parsed local time and zone. */
export const momentMerger = chronoMerger<Moment>({
  fromClock: (source) => Moment.from(source.currentTime()),
  fromEntity: (entity, attributes, lenient, preparsing) => {
    const scale = attributes.get(Attributes.TIME_SCALE, TimeScale.UTC);
    // The local path runs only if there are no POSIX seconds, so an entity that has them needs
    // neither a date nor a zone.
    const moment = fromSeconds(entity) ?? fromLocalTime(entity, attributes, lenient, preparsing);
    return moment.transformForParse(scale);
  },
  preformat: () => {
    throw new IllegalArgumentException('Cannot print moment without timezone.');
  },
  preparser: () => PlainTimestamp.axis(),
  getFormatPattern: () => '',
});

function fromSeconds(entity: Parsed): Moment | null {
  if (!entity.contains(Moment.POSIX_TIME)) return null;
  const fraction = entity.contains(Moment.FRACTION) ? entity.get(Moment.FRACTION) : 0;
  return Moment.of(entity.get(Moment.POSIX_TIME), fraction, TimeScale.POSIX);
}

function fromLocalTime(entity: Parsed, attributes: AttributeQuery, lenient: boolean, preparsing: boolean): Moment {
  // This has to come before the test for `LEAP_SECOND`, because merging the timestamp is what
  // replaces second 60 and sets the flag on the entity.
  const local = PlainTimestamp.axis().createFrom(entity, attributes, lenient, preparsing);
  if (!local) throw new IllegalArgumentException('');
  const tz = zoneOf(entity, attributes);
  const moment = local.in(tz);
  // Local times have no second 60, so it has been replaced by second 59 and a flag.
  return entity.contains(FlagElement.LEAP_SECOND) ? leapSecondAfter(moment, tz, lenient) : moment;
}

function zoneOf(entity: Parsed, attributes: AttributeQuery): Timezone {
  if (!entity.hasTimezone() && !attributes.contains(Attributes.TIMEZONE_ID)) throw new IllegalArgumentException('');
  const tz = Timezone.of(entity.hasTimezone() ? entity.getTimezone() : attributes.get(Attributes.TIMEZONE_ID));
  const strategy = attributes.get(Attributes.TRANSITION_STRATEGY, tz.strategy);
  if (!entity.contains(FlagElement.DAYLIGHT_SAVING)) return tz.with(strategy);
  const isDaylightSaving = entity.get(FlagElement.DAYLIGHT_SAVING);
  // When clocks go back, a local time occurs twice, first with the daylight saving offset and then
  // with the standard one. The parsed flag picks between the two.
  return tz.with(strategy.using(isDaylightSaving ? OverlapResolver.EARLIER_OFFSET : OverlapResolver.LATER_OFFSET));
}

function leapSecondAfter(moment: Moment, tz: Timezone, lenient: boolean): Moment {
  const offset = tz.getOffset(moment);
  // A leap second occurs at the same instant everywhere. With an offset of 30 seconds it would
  // fall into the middle of a local minute and could not be its second 60.
  if (!isWholeMinutes(offset)) {
    throw new IllegalArgumentException(`Leap second is only allowed  with timezone-offset in full minutes: ${offset}`);
  }
  const hasLeapSeconds = moment.posixTime >= LeapSeconds.UNIX_OFFSET;
  const next = moment.plus(1, hasLeapSeconds ? SI.SECONDS : TimeUnit.SECONDS);
  // In lenient mode a second 60 without a leap second rolls over, so 12:30:60 becomes 12:31:00.
  if (lenient || next.isPositiveLS) return next;
  throw new IllegalArgumentException(`SECOND_OF_MINUTE parsed as invalid leapsecond before ${next}`);
}

/*
 * Computes durations between two time points, either as a plain difference or as real elapsed time
 * in a zone. The zonal variant corrects the end for the offset change and leaves the split into
 * units to the plain variant.
 */
import { ClockUnit } from '../../ClockUnit.ts';
import { AbstractMetric } from '../../engine/AbstractMetric.ts';
import type { TimeMetric } from '../../engine/TimeMetric.ts';
import type { TimePoint } from '../../engine/TimePoint.ts';
import type { Item } from '../../engine/TimeSpan.ts';
import { IsoDuration } from '../../IsoDuration.ts';
import type { IsoUnit } from '../../IsoUnit.ts';
import { PlainDate } from '../../PlainDate.ts';
import { PlainTime } from '../../PlainTime.ts';
import type { Timezone } from '../../tz/Timezone.ts';

/** Measures an `IsoDuration` in the given units. */
export class DurationMetric extends AbstractMetric<IsoDuration> {
  protected createTimeSpan(items: readonly Item[], negative: boolean): IsoDuration {
    return IsoDuration.ofItems(items, negative);
  }
}

/** Measures the elapsed time between two local times in a zone, accounting for offset changes between them. */
export class ZonalMetric implements TimeMetric<IsoDuration> {
  private readonly metric: DurationMetric;

  constructor(
    private readonly tz: Timezone,
    ...units: readonly IsoUnit[]
  ) {
    this.metric = new DurationMetric(...units);
  }

  between<T extends TimePoint<T>>(start: T, end: T): IsoDuration {
    if (start.compareTo(end) > 0) return this.between(end, start).inverse();
    // If the offset goes from +01:00 to +02:00, `change` is 3600, so midnight to 06:00 is measured
    // as midnight to 05:00 and gives five hours. The start must not be after the end here, which
    // the swap above ensures.
    const change = this.offsetOf(end) - this.offsetOf(start);
    return this.metric.between(start, end.minus(change, ClockUnit.SECONDS));
  }

  private offsetOf<T extends TimePoint<T>>(local: T): number {
    const [date, time] = [local.get(PlainDate.COMPONENT), local.get(PlainTime.COMPONENT)];
    return this.tz.strategy.getOffset(date, time, this.tz).integralAmount;
  }
}

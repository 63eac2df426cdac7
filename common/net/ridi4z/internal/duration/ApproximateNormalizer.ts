import { IllegalArgumentException } from '#core/errors.ts';
import { MathUtils } from '../../base/MathUtils.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import type { Normalizer } from '../../engine/Normalizer.ts';
import type { TimeSpan } from '../../engine/TimeSpan.ts';
import { IsoDuration } from '../../IsoDuration.ts';

/** Rounds a duration to the nearest multiple of a step, for display. Months and years count with their mean length. */
export class ApproximateNormalizer implements Normalizer {
  constructor(
    private readonly steps: number,
    /** Null means the longest unit in the duration. The result then has only one unit. */
    private readonly unit: ClockUnit | null,
    /** Whether seven or more days are rounded to weeks. */
    private readonly daysToWeeks = false,
  ) {
    if (!Number.isInteger(steps) || steps < 1)
      throw new IllegalArgumentException(`Step width is not positive: ${steps}`);
  }

  normalize(timespan: TimeSpan): IsoDuration {
    const span = IsoDuration.from(timespan);
    const [longest] = span.getTotalLength();
    if (!longest) return IsoDuration.ZERO;
    const step = (this.unit ?? longest.unit).getLength() * this.steps;
    // The width is at least one second, since fractions of a second are dropped.
    const width = Math.max(1, Math.trunc(step));
    const seconds = span.getTotalLength().reduce((sum, { amount, unit }) => sum + Number(amount) * unit.getLength(), 0);
    const parts = this.split(Math.floor(Math.trunc(seconds + step / 2) / width) * width);
    const result = this.unit ? parts : parts.filter(({ amount }) => amount > 0).slice(0, 1);
    return IsoDuration.ofItems(this.daysToWeeks ? result.map(inWeeks) : result, span.isNegative());
  }

  /**
   * Years and months are not multiples of the step, so with them the last amount is rounded down to a multiple again.
   */
  private split(seconds: number): readonly Part[] {
    const { YEARS, MONTHS, DAYS } = CalendarUnit;
    const { HOURS, MINUTES, SECONDS } = ClockUnit;
    const parts: Part[] = [];
    let rest = seconds;
    for (const unit of [YEARS, MONTHS, DAYS, HOURS, MINUTES, SECONDS]) {
      const amount = MathUtils.safeCast(Math.trunc(rest / unit.getLength()));
      rest -= amount * unit.getLength();
      const roundsDown = unit === this.unit && seconds >= MONTHS.getLength();
      parts.push({ amount: roundsDown ? amount - (amount % this.steps) : amount, unit });
      if (unit === this.unit) break;
    }
    return parts;
  }
}

interface Part {
  readonly amount: number;
  readonly unit: CalendarUnit | ClockUnit;
}

function inWeeks({ amount, unit }: Part): Part {
  if (unit !== CalendarUnit.DAYS || amount < 7) return { amount, unit };
  return { amount: Math.round(amount / 7), unit: CalendarUnit.WEEKS };
}

import { Decimal } from '#core/Decimal.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import { OffsetSign } from './OffsetSign.ts';
import { SingleOffsetTimezone, Timezone } from './Timezone.ts';
import type { TZID } from './TZID.ts';

const MAX_SECONDS = 18 * 3600;
const MAX_SECONDS_WITH_FRACTION = 11 * 3600;
const MAX_LONGITUDE = Decimal.of(180);
/** One degree of longitude is four minutes of solar time. */
const SECONDS_PER_DEGREE = Decimal.of(240);

/** Captures sign, hours, minutes, seconds and nanoseconds. Any first character matches, to report a missing sign. */
const CANONICAL = /^(.)(\d{1,2})(?::(\d\d)(?::(\d\d)(?:\.(\d{9}))?)?)?$/;

const SIGNS = new Map([
  ['-', OffsetSign.BEHIND_UTC],
  ['+', OffsetSign.AHEAD_OF_UTC],
]);

/** An offset from UTC. It is also the id of the time zone with that fixed offset, such as "UTC+08:00". */
export class ZonalOffset implements TZID {
  static readonly UTC = new ZonalOffset(0, 0);

  /** Caches the offsets that are multiples of 15 minutes, which covers nearly all zones. Keyed by total seconds. */
  private static readonly cache = new Map([[0, ZonalOffset.UTC]]);

  private readonly name: string;

  private constructor(
    /** Whole seconds, positive east of Greenwich. */
    readonly integralAmount: number,
    /** The fraction of a second in nanoseconds, with the same sign as the seconds. */
    readonly fractionalAmount: number,
  ) {
    const seconds = this.absoluteSeconds;
    let name = `${this.isBehind ? '-' : '+'}${twoDigits(this.absoluteHours)}:${twoDigits(this.absoluteMinutes)}`;
    if (seconds !== 0 || fractionalAmount !== 0) name += `:${twoDigits(seconds)}`;
    if (fractionalAmount !== 0) name += `.${String(Math.abs(fractionalAmount)).padStart(9, '0')}`;
    this.name = name;
  }

  static ofTotalSeconds(total: number, fraction = 0): ZonalOffset {
    const cached = fraction === 0 ? ZonalOffset.cache.get(total) : undefined;
    if (cached) return cached;
    check(total, fraction);
    const offset = new ZonalOffset(total, fraction);
    if (fraction === 0 && total % 900 === 0) ZonalOffset.cache.set(total, offset);
    return offset;
  }

  static ofHours(sign: OffsetSign, hours: number): ZonalOffset {
    return ZonalOffset.ofHoursMinutes(sign, hours, 0);
  }

  static ofHoursMinutes(sign: OffsetSign, hours: number, minutes: number): ZonalOffset {
    required(sign, 'Missing sign.');
    const text = `[hours=${hours},minutes=${minutes}]`;
    if (!isWithin(hours, 18)) {
      throw new IllegalArgumentException(`Hour part out of range (0 <= hours <= 18) in: ${text}`);
    }
    if (!isWithin(minutes, 59)) {
      throw new IllegalArgumentException(`Minute part out of range (0 <= minutes <= 59) in: ${text}`);
    }
    if (hours === 18 && minutes !== 0) {
      throw new IllegalArgumentException(`Time zone offset out of range (-18:00:00 <= offset <= 18:00:00) in: ${text}`);
    }
    return ZonalOffset.ofTotalSeconds(signed(sign, hours * 3600 + minutes * 60));
  }

  /** Returns the offset of local mean time at a longitude in degrees, positive east of Greenwich. */
  static atLongitude(longitude: Decimal): ZonalOffset;
  /** Returns the offset of local mean time at a longitude in degrees, arc minutes and arc seconds. */
  static atLongitude(sign: OffsetSign, degrees: number, arcMinutes: number, arcSeconds: number): ZonalOffset;
  static atLongitude(first: Decimal | OffsetSign, degrees = 0, arcMinutes = 0, arcSeconds = 0): ZonalOffset {
    const longitude = first instanceof Decimal ? first : longitudeOf(first, degrees, arcMinutes, arcSeconds);
    if (longitude.compareTo(MAX_LONGITUDE) > 0 || longitude.compareTo(MAX_LONGITUDE.negate()) < 0) {
      throw new IllegalArgumentException(`Out of range: ${longitude}`);
    }
    const nanos = Number(longitude.multiply(SECONDS_PER_DEGREE).setScale(9, 'HALF_UP').digits);
    const fraction = nanos % 1e9;
    return ZonalOffset.ofTotalSeconds((nanos - fraction) / 1e9, fraction + 0); // `+ 0` turns -0 into 0.
  }

  /** Parses "Z", "+08:00" or "UTC+08:00". Minutes, seconds and nanoseconds are optional. */
  static parse(canonical: string): ZonalOffset;
  /** If `wantsException` is false, returns null for another format. A missing sign or too large a value throws. */
  static parse(canonical: string, wantsException: boolean): ZonalOffset | null;
  static parse(canonical: string, wantsException = true): ZonalOffset | null {
    if (canonical === 'Z') return ZonalOffset.UTC;
    const parts = CANONICAL.exec(canonical.startsWith('UTC') ? canonical.slice(3) : canonical);
    if (parts) return ofParts(parts);
    if (!wantsException) return null;
    const reason = canonical.startsWith('GMT')
      ? 'Use UTC-prefix for canonical offset instead'
      : 'No canonical zonal offset';
    throw new IllegalArgumentException(`${reason}: ${canonical}`);
  }

  get sign(): OffsetSign {
    return this.isBehind ? OffsetSign.BEHIND_UTC : OffsetSign.AHEAD_OF_UTC;
  }

  get absoluteHours(): number {
    return Math.floor(Math.abs(this.integralAmount) / 3600);
  }

  get absoluteMinutes(): number {
    return Math.floor(Math.abs(this.integralAmount) / 60) % 60;
  }

  get absoluteSeconds(): number {
    return Math.abs(this.integralAmount) % 60;
  }

  /** Returns a string such as "Z" or "UTC+08:00". */
  canonical(): string {
    return this.equals(ZonalOffset.UTC) ? 'Z' : `UTC${this.name}`;
  }

  /** Returns the time zone with this fixed offset. */
  getModel(): Timezone {
    return SingleOffsetTimezone.of(this);
  }

  getStdFormatPattern(locale: string): string {
    return Timezone.NAME_PROVIDER.getStdFormatPattern(this.equals(ZonalOffset.UTC), locale);
  }

  compareTo(other: ZonalOffset): number {
    return Math.sign(this.integralAmount - other.integralAmount || this.fractionalAmount - other.fractionalAmount);
  }

  equals(other: unknown): boolean {
    return (
      other instanceof ZonalOffset &&
      other.integralAmount === this.integralAmount &&
      other.fractionalAmount === this.fractionalAmount
    );
  }

  hashCode(): number {
    return (~this.integralAmount + (this.fractionalAmount % 64_000)) | 0;
  }

  /** Returns a string such as "+08:00". Seconds and nanoseconds are included only if needed. */
  toString(): string {
    return this.name;
  }

  private get isBehind(): boolean {
    return this.integralAmount < 0 || this.fractionalAmount < 0;
  }
}

function check(total: number, fraction: number): void {
  const isWhole = Number.isInteger(total);
  if (fraction === 0) {
    if (!isWhole || Math.abs(total) > MAX_SECONDS) {
      throw new IllegalArgumentException(`Total seconds out of range: ${total}`);
    }
  } else if (!Number.isInteger(fraction) || Math.abs(fraction) > 999_999_999) {
    throw new IllegalArgumentException(`Fraction out of range: ${fraction}`);
  } else if (!isWhole || Math.abs(total) > MAX_SECONDS_WITH_FRACTION) {
    throw new IllegalArgumentException(`Total seconds out of range while fraction is non-zero: ${total}`);
  } else if (total * fraction < 0) {
    throw new IllegalArgumentException(`Different signs: offset=${total}, fraction=${fraction}`);
  }
}

/**
 * Fractions of a degree are rounded to nine significant digits. The offsets of the lunisolar calendars depend on that.
 */
function longitudeOf(sign: OffsetSign, degrees: number, arcMinutes: number, arcSeconds: number): Decimal {
  required(sign, 'Missing sign.');
  if (!isWithin(degrees, 180)) {
    throw new IllegalArgumentException('Degrees of longitude out of range (0 <= degrees <= 180).');
  }
  if (!isWithin(arcMinutes, 59)) {
    throw new IllegalArgumentException('Arc minute out of range (0 <= arcMinutes <= 59).');
  }
  if (!(arcSeconds >= 0 && arcSeconds < 60)) {
    throw new IllegalArgumentException('Arc second out of range (0.0 <= arcSeconds < 60.0).');
  }
  // 60 decimals represent the double precisely enough to round it down to 15.
  const seconds = Decimal.parse(arcSeconds.toFixed(60)).setScale(15, 'FLOOR');
  const longitude = Decimal.of(degrees)
    .add(Decimal.of(arcMinutes).divide(Decimal.of(60), 9, 'HALF_UP'))
    .add(seconds.divide(Decimal.of(3600), 9, 'HALF_UP'));
  return sign === OffsetSign.BEHIND_UTC ? longitude.negate() : longitude;
}

function ofParts([, first, hours, minutes = '0', seconds, fraction = '0']: RegExpExecArray): ZonalOffset {
  const sign = required(SIGNS.get(first as string), 'Missing sign.');
  if (seconds === undefined) return ZonalOffset.ofHoursMinutes(sign, Number(hours), Number(minutes));
  const total = Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds);
  return ZonalOffset.ofTotalSeconds(signed(sign, total), signed(sign, Number(fraction)));
}

function signed(sign: OffsetSign, amount: number): number {
  return sign === OffsetSign.BEHIND_UTC ? 0 - amount : amount; // Unlike `-amount`, this never gives -0.
}

function isWithin(value: number, maximum: number): boolean {
  return Number.isInteger(value) && value >= 0 && value <= maximum;
}

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}

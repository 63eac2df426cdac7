import { Decimal } from '#core/Decimal.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import { OffsetSign } from './OffsetSign.ts';
import { SingleOffsetTimezone, Timezone } from './Timezone.ts';
import type { TZID } from './TZID.ts';

const MAX_SECONDS = 18 * 3600;
const MAX_SECONDS_WITH_FRACTION = 11 * 3600;
const MAX_LONGITUDE = Decimal.of(180);
/** The sun takes four minutes for a degree. */
const SECONDS_PER_DEGREE = Decimal.of(240);

/** Sign, hours, minutes, seconds, nanoseconds. Any first character passes, so that a missing sign can be told. */
const CANONICAL = /^(.)(\d{1,2})(?::(\d\d)(?::(\d\d)(?:\.(\d{9}))?)?)?$/;

const SIGNS = new Map([
  ['-', OffsetSign.BEHIND_UTC],
  ['+', OffsetSign.AHEAD_OF_UTC],
]);

/**
 * How far the clocks of a place are ahead of UTC, or behind. Every offset is also the identifier of a time zone
 * that always keeps it: "UTC+08:00".
 */
export class ZonalOffset implements TZID {
  static readonly UTC = new ZonalOffset(0, 0);

  /** Offsets of whole quarter hours, nearly all there are, by their seconds. */
  private static readonly common = new Map([[0, ZonalOffset.UTC]]);

  private readonly name: string;

  private constructor(
    /** Whole seconds, above zero east of Greenwich. */
    readonly integralAmount: number,
    /** Nanoseconds beyond them, of the same sign. */
    readonly fractionalAmount: number,
  ) {
    const seconds = this.absoluteSeconds;
    let name = `${this.isBehind ? '-' : '+'}${twoDigits(this.absoluteHours)}:${twoDigits(this.absoluteMinutes)}`;
    if (seconds !== 0 || fractionalAmount !== 0) name += `:${twoDigits(seconds)}`;
    if (fractionalAmount !== 0) name += `.${String(Math.abs(fractionalAmount)).padStart(9, '0')}`;
    this.name = name;
  }

  static ofTotalSeconds(total: number, fraction = 0): ZonalOffset {
    const known = fraction === 0 ? ZonalOffset.common.get(total) : undefined;
    if (known) return known;
    check(total, fraction);
    const offset = new ZonalOffset(total, fraction);
    if (fraction === 0 && total % 900 === 0) ZonalOffset.common.set(total, offset);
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

  /** The local mean time of a meridian, given in degrees, above zero east of Greenwich. */
  static atLongitude(longitude: Decimal): ZonalOffset;
  /** The local mean time of a meridian, given in degrees, arc minutes and arc seconds. */
  static atLongitude(sign: OffsetSign, degrees: number, arcMinutes: number, arcSeconds: number): ZonalOffset;
  static atLongitude(first: Decimal | OffsetSign, degrees = 0, arcMinutes = 0, arcSeconds = 0): ZonalOffset {
    const longitude = first instanceof Decimal ? first : longitudeOf(first, degrees, arcMinutes, arcSeconds);
    if (longitude.compareTo(MAX_LONGITUDE) > 0 || longitude.compareTo(MAX_LONGITUDE.negate()) < 0) {
      throw new IllegalArgumentException(`Out of range: ${longitude}`);
    }
    const nanos = Number(longitude.multiply(SECONDS_PER_DEGREE).setScale(9, 'HALF_UP').digits);
    const fraction = nanos % 1e9;
    return ZonalOffset.ofTotalSeconds((nanos - fraction) / 1e9, fraction + 0);
  }

  /** Reads "Z", "+08:00" or "UTC+08:00", and shorter or longer forms. */
  static parse(canonical: string): ZonalOffset;
  /** Without `wantsException` null for a text of another form; an offset out of range still fails. */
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

  /** "Z" or "UTC+08:00" */
  canonical(): string {
    return this.equals(ZonalOffset.UTC) ? 'Z' : `UTC${this.name}`;
  }

  /** The time zone that always has this offset. */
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

  /** "+08:00", with seconds and nanoseconds only where there are any. */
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

/** Parts of degrees count to nine significant digits, which the local times of the lunisolar calendars rest on. */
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
  // So many places show a double below 60 exactly as far as it counts here.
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
  return sign === OffsetSign.BEHIND_UTC ? 0 - amount : amount;
}

function isWithin(value: number, maximum: number): boolean {
  return Number.isInteger(value) && value >= 0 && value <= maximum;
}

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}

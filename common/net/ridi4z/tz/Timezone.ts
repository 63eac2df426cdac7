import { isEqual } from '#core/comparing.ts';
import { IllegalArgumentException, NotImplementedError, UnsupportedOperationException } from '#core/errors.ts';
import { textHash } from '#core/hash.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import type { UnixTime } from '../base/UnixTime.ts';
import type { WallTime } from '../base/WallTime.ts';
import { GapResolver } from './GapResolver.ts';
import * as host from './hostOffsets.ts';
import { localSeconds } from './localSeconds.ts';
import { NamedID } from './NamedID.ts';
import type { NameStyle } from './NameStyle.ts';
import { OverlapResolver } from './OverlapResolver.ts';
import { PlatformZoneProvider } from './PlatformZoneProvider.ts';
import type { TransitionHistory } from './TransitionHistory.ts';
import type { TransitionStrategy } from './TransitionStrategy.ts';
import type { TZID } from './TZID.ts';
import { ZonalOffset } from './ZonalOffset.ts';
import type { ZonalTransition } from './ZonalTransition.ts';
import type { ZoneModelProvider } from './ZoneModelProvider.ts';
import type { ZoneNameProvider } from './ZoneNameProvider.ts';
import { Cache } from './zoneCache.ts';
import * as registry from './zoneRegistry.ts';

type TextBuffer = Parameters<TransitionHistory['dump']>[0];

/**
 * A time zone, which maps instants and local times to offsets from UTC. `Timezone.of("Europe/Berlin")` uses the host's
 * zone data; `Timezone.of("+08:00")` has a fixed offset.
 */
export abstract class Timezone {
  static readonly PlatformZoneProvider = PlatformZoneProvider;
  static readonly Cache = Cache;

  /** Pushes a local time in a gap forward, and picks the later instant in an overlap. */
  static get DEFAULT_CONFLICT_STRATEGY(): TransitionStrategy {
    return GapResolver.PUSH_FORWARD.and(OverlapResolver.LATER_OFFSET);
  }
  /** Like the default strategy, but throws for a local time in a gap. */
  static get STRICT_MODE(): TransitionStrategy {
    return GapResolver.ABORT.and(OverlapResolver.LATER_OFFSET);
  }
  static get NAME_PROVIDER(): ZoneNameProvider {
    return registry.platformProvider;
  }

  /** Throws if the id is malformed or its provider doesn't know it. Names of the host's zones are not validated. */
  static of(tzid: TZID | string): Timezone;
  /** If `tzid` can't be resolved, returns the zone of `fallback`, and if that fails too, the system zone. */
  static of(tzid: TZID | string, fallback: TZID): Timezone;
  /** Creates a zone with the given transition history. */
  static of(tzid: TZID | string, history: TransitionHistory): Timezone;
  static of(tzid: TZID | string, other?: TZID | TransitionHistory): Timezone {
    const { zoneOf, zoneOrNull, identifierOf } = registry;
    if (!other) return zoneOf(tzid);
    if ('canonical' in other) {
      return zoneOrNull(() => zoneOf(tzid)) ?? zoneOrNull(() => zoneOf(other)) ?? Timezone.ofSystem();
    }
    return new HistorizedTimezone(typeof tzid === 'string' ? identifierOf(tzid) : tzid, other);
  }

  /** Returns the host's zone. It is cached on first use and doesn't follow later changes. */
  static ofSystem(): Timezone {
    return registry.systemZone();
  }

  /** Returns a zone that always follows the host's current zone. */
  static ofPlatform(): Timezone {
    return new PlatformTimezone(null, null);
  }

  static normalize(tzid: TZID | string): TZID {
    return registry.normalize(typeof tzid === 'string' ? tzid : tzid.canonical());
  }

  static getDisplayName(tzid: TZID, style: NameStyle, locale: string): string {
    return registry.displayName(tzid, style, locale);
  }

  static get providerInfo(): string {
    return registry.providerInfo();
  }

  static get registeredProviders(): ReadonlySet<string> {
    return registry.registeredProviders();
  }

  static getVersion(provider: string): string {
    return registry.versionOf(provider);
  }

  /** Returns false if a provider with that name is already registered. */
  static registerProvider(provider: ZoneModelProvider): boolean {
    return registry.registerProvider(provider);
  }

  abstract readonly iD: TZID;
  abstract readonly isFixed: boolean;
  /** Null if the zone's transitions are unknown, as for the host's zones that have no fixed offset. */
  abstract readonly history: TransitionHistory | null;
  abstract readonly strategy: TransitionStrategy;
  abstract with(strategy: TransitionStrategy): Timezone;

  abstract getStandardOffset(ut: UnixTime): ZonalOffset;
  abstract getDaylightSavingOffset(ut: UnixTime): ZonalOffset;
  abstract isDaylightSaving(ut: UnixTime): boolean;
  /** Whether the local time falls in a gap. */
  abstract isInvalid(date: GregorianDate, time: WallTime): boolean;

  getOffset(ut: UnixTime): ZonalOffset;
  /** Returns the offset at a local time. In a gap or overlap, returns the offset after the transition. */
  getOffset(date: GregorianDate, time: WallTime): ZonalOffset;
  getOffset(when: UnixTime | GregorianDate, time?: WallTime): ZonalOffset {
    return time ? this.offsetOfLocal(when as GregorianDate, time) : this.offsetAt(when as UnixTime);
  }

  getDisplayName(style: NameStyle, locale: string): string {
    return Timezone.getDisplayName(this.iD, style, locale);
  }

  /** Appends a description of the zone as a single line, with line breaks escaped as `\n`. */
  dump(buffer: TextBuffer): void {
    const model = this.isFixed
      ? lines('*** Fixed offset:', `>>> ${this.history?.getInitialOffset()}`)
      : lines('*** Strategy:', `>>> ${this.strategy}`, '*** History:') + dumpHistory(this.history);
    const id = lines('Start Of Dump =>', '*** Timezone-ID:', `>>> ${this.iD.canonical()}`);
    buffer.append(id + model + lines('<= End Of Dump'));
  }

  protected abstract offsetAt(ut: UnixTime): ZonalOffset;
  protected abstract offsetOfLocal(date: GregorianDate, time: WallTime): ZonalOffset;
}

function lines(...texts: readonly string[]): string {
  return texts.map((text) => `${text}\\n`).join('');
}

function dumpHistory(history: TransitionHistory | null): string {
  let text = '';
  history?.dump({ append: (part) => (text += part) });
  return history ? text : lines('>>> Not public!');
}

/** A zone with a fixed offset. It is also its own, empty, transition history. */
export class SingleOffsetTimezone extends Timezone implements TransitionHistory {
  private static readonly utc = once(() => new SingleOffsetTimezone(ZonalOffset.UTC));

  private constructor(private readonly offset: ZonalOffset) {
    super();
  }

  /** An offset with a fraction of a second is rounded down to whole seconds. */
  static override of(offset: ZonalOffset): SingleOffsetTimezone {
    const { integralAmount, fractionalAmount } = offset;
    if (integralAmount === 0 && fractionalAmount === 0) return SingleOffsetTimezone.utc();
    return new SingleOffsetTimezone(ZonalOffset.ofTotalSeconds(integralAmount - (fractionalAmount < 0 ? 1 : 0)));
  }

  get iD(): TZID {
    return this.offset;
  }

  get isFixed(): boolean {
    return true;
  }

  get history(): TransitionHistory {
    return this;
  }

  get strategy(): TransitionStrategy {
    return Timezone.DEFAULT_CONFLICT_STRATEGY;
  }

  with(): Timezone {
    return this;
  }

  getStandardOffset(): ZonalOffset {
    return this.offset;
  }

  getDaylightSavingOffset(): ZonalOffset {
    return ZonalOffset.UTC;
  }

  isDaylightSaving(): boolean {
    return false;
  }

  isInvalid(): boolean {
    return false;
  }

  override getDisplayName(style: NameStyle): string {
    return style.isAbbreviation() ? this.offset.toString() : this.offset.canonical();
  }

  isEmpty(): boolean {
    return true;
  }

  getStdTransitions(): readonly ZonalTransition[] {
    return [];
  }

  getTransitions(): readonly ZonalTransition[] {
    return [];
  }

  getValidOffsets(): readonly ZonalOffset[] {
    return [this.offset];
  }

  getInitialOffset(): ZonalOffset {
    return this.offset;
  }

  getStartTransition(): null {
    return null;
  }

  getConflictTransition(): null {
    return null;
  }

  getNextTransition(): null {
    return null;
  }

  findStartTransition(): null {
    return null;
  }

  findConflictTransition(): null {
    return null;
  }

  findNextTransition(): null {
    return null;
  }

  findPreviousTransition(): null {
    return null;
  }

  equals(other: unknown): boolean {
    return other instanceof SingleOffsetTimezone && other.offset.equals(this.offset);
  }

  hashCode(): number {
    return this.offset.hashCode();
  }

  override toString(): string {
    return `[SingleOffsetTimezone:${this.offset}]`;
  }

  protected offsetAt(): ZonalOffset {
    return this.offset;
  }

  protected offsetOfLocal(): ZonalOffset {
    return this.offset;
  }
}

/** A zone that takes its offsets from a `TransitionHistory`. */
export class HistorizedTimezone extends Timezone {
  constructor(
    readonly iD: TZID,
    readonly history: TransitionHistory,
    readonly strategy: TransitionStrategy = Timezone.DEFAULT_CONFLICT_STRATEGY,
  ) {
    super();
    required(iD, 'Missing timezone id.');
    required(history, 'Missing timezone history.');
    if (iD instanceof ZonalOffset && !history.isEmpty()) {
      const id = iD.canonical();
      throw new IllegalArgumentException(`Fixed zonal offset can't be combined with offset transitions: ${id}`);
    }
    required(strategy, 'Missing transition strategy.');
  }

  get isFixed(): boolean {
    return this.history.isEmpty();
  }

  with(strategy: TransitionStrategy): Timezone {
    return strategy === this.strategy ? this : new HistorizedTimezone(this.iD, this.history, strategy);
  }

  getStandardOffset(ut: UnixTime): ZonalOffset {
    const start = this.history.getStartTransition(ut);
    return start ? ZonalOffset.ofTotalSeconds(start.standardOffset) : this.history.getInitialOffset();
  }

  getDaylightSavingOffset(ut: UnixTime): ZonalOffset {
    return ZonalOffset.ofTotalSeconds(this.history.getStartTransition(ut)?.daylightSavingOffset ?? 0);
  }

  isDaylightSaving(ut: UnixTime): boolean {
    return this.history.getStartTransition(ut)?.isDaylightSaving ?? false;
  }

  isInvalid(date: GregorianDate, time: WallTime): boolean {
    return this.history.getConflictTransition(date, time)?.isGap ?? false;
  }

  equals(other: unknown): boolean {
    return (
      other instanceof HistorizedTimezone &&
      other.iD.canonical() === this.iD.canonical() &&
      isEqual(other.history, this.history) &&
      isEqual(other.strategy, this.strategy)
    );
  }

  hashCode(): number {
    return textHash(this.iD.canonical());
  }

  override toString(): string {
    return `[HistorizedTimezone:${this.iD.canonical()},history={${this.history}},strategy=${this.strategy}]`;
  }

  protected offsetAt(ut: UnixTime): ZonalOffset {
    const start = this.history.getStartTransition(ut);
    return start ? ZonalOffset.ofTotalSeconds(start.totalOffset) : this.history.getInitialOffset();
  }

  protected offsetOfLocal(date: GregorianDate, time: WallTime): ZonalOffset {
    const conflict = this.history.getConflictTransition(date, time);
    if (conflict) return ZonalOffset.ofTotalSeconds(conflict.totalOffset);
    return this.history.getValidOffsets(date, time)[0] as ZonalOffset;
  }
}

/** A zone that keeps the requested id but delegates to the zone found by a fallback provider. */
export class FallbackTimezone extends Timezone {
  constructor(
    readonly iD: TZID,
    private readonly fallback: Timezone,
  ) {
    super();
    required(iD, '');
    required(fallback, '');
  }

  get isFixed(): boolean {
    return this.fallback.isFixed;
  }

  get history(): TransitionHistory | null {
    return this.fallback.history;
  }

  get strategy(): TransitionStrategy {
    return this.fallback.strategy;
  }

  with(strategy: TransitionStrategy): Timezone {
    return new FallbackTimezone(this.iD, this.fallback.with(strategy));
  }

  getStandardOffset(ut: UnixTime): ZonalOffset {
    return this.fallback.getStandardOffset(ut);
  }

  getDaylightSavingOffset(ut: UnixTime): ZonalOffset {
    return this.fallback.getDaylightSavingOffset(ut);
  }

  isDaylightSaving(ut: UnixTime): boolean {
    return this.fallback.isDaylightSaving(ut);
  }

  isInvalid(date: GregorianDate, time: WallTime): boolean {
    return this.fallback.isInvalid(date, time);
  }

  equals(other: unknown): boolean {
    return (
      other instanceof FallbackTimezone &&
      other.iD.canonical() === this.iD.canonical() &&
      isEqual(other.fallback, this.fallback)
    );
  }

  hashCode(): number {
    return textHash(this.iD.canonical());
  }

  override toString(): string {
    return `[FallbackTimezone:${this.iD.canonical()},fallback=${this.fallback}]`;
  }

  protected offsetAt(ut: UnixTime): ZonalOffset {
    return this.fallback.getOffset(ut);
  }

  protected offsetOfLocal(date: GregorianDate, time: WallTime): ZonalOffset {
    return this.fallback.getOffset(date, time);
  }
}

/** Matches the names of zones that have a fixed offset. */
const FIXED_ZONE = /^(?:GMT|Etc\/|(?:Greenwich|UCT|UTC|Universal|Zulu)$)/;

/** A zone that takes its offsets from the host's date service. */
export class PlatformTimezone extends Timezone {
  /** The cached offset of a fixed zone, otherwise null. */
  private readonly fixedOffset: ZonalOffset | null;

  constructor(
    /** Null means the host's current zone. */
    private readonly id: TZID | null,
    /** The zone name that is passed to the host. */
    private readonly tz: string | null,
    private readonly strict = false,
  ) {
    super();
    const isFixed = tz !== null && FIXED_ZONE.test(tz);
    this.fixedOffset = isFixed
      ? ZonalOffset.ofTotalSeconds(host.offsetAt(tz, CalendarWrapperUtils.currentTimeMillis()))
      : null;
  }

  /** Converts a zone key to the host's spelling, in which fixed offsets look like "GMT+05:30". */
  static findZone(key: string): string {
    if (key === 'Z') return 'GMT+00:00';
    return key.replace(/^UTC?/, 'GMT');
  }

  get iD(): TZID {
    return this.id ?? new NamedID(this.hostZone);
  }

  get isGMT(): boolean {
    return this.hostZone === 'GMT';
  }

  get isFixed(): boolean {
    return this.fixedOffset !== null;
  }

  get history(): TransitionHistory | null {
    return this.fixedOffset && SingleOffsetTimezone.of(this.fixedOffset);
  }

  get strategy(): TransitionStrategy {
    return this.strict ? Timezone.STRICT_MODE : Timezone.DEFAULT_CONFLICT_STRATEGY;
  }

  with(strategy: TransitionStrategy): Timezone {
    if (!this.id || strategy === this.strategy) return this;
    if (strategy === Timezone.DEFAULT_CONFLICT_STRATEGY) return new PlatformTimezone(this.id, this.tz, false);
    if (strategy === Timezone.STRICT_MODE) return new PlatformTimezone(this.id, this.tz, true);
    throw new UnsupportedOperationException(`${strategy}`);
  }

  getStandardOffset(): never {
    throw new NotImplementedError();
  }

  getDaylightSavingOffset(): never {
    throw new NotImplementedError();
  }

  isDaylightSaving(): boolean {
    return false;
  }

  isInvalid(date: GregorianDate, time: WallTime): boolean {
    return !this.fixedOffset && host.isSkipped(this.hostZone, Number(localSeconds(date, time)));
  }

  override getDisplayName(): string {
    return this.hostZone;
  }

  equals(other: unknown): boolean {
    if (!(other instanceof PlatformTimezone)) return false;
    if (!this.id || !other.id) return this.id === other.id;
    return other.tz === this.tz && other.strict === this.strict && isEqual(other.fixedOffset, this.fixedOffset);
  }

  hashCode(): number {
    return this.id && this.tz ? textHash(this.tz) : 0;
  }

  override toString(): string {
    return `[PlatformTimezone:${this.hostZone}]`;
  }

  protected offsetAt({ posixTime, nanosecond }: UnixTime): ZonalOffset {
    if (this.fixedOffset) return this.fixedOffset;
    return ZonalOffset.ofTotalSeconds(host.offsetAt(this.hostZone, posixTime * 1000 + Math.floor(nanosecond / 1e6)));
  }

  protected offsetOfLocal(date: GregorianDate, time: WallTime): ZonalOffset {
    if (this.fixedOffset) return this.fixedOffset;
    return ZonalOffset.ofTotalSeconds(host.offsetOfLocal(this.hostZone, Number(localSeconds(date, time))));
  }

  private get hostZone(): string {
    return this.tz ?? CalendarWrapperUtils.getCurrentTimeZoneID();
  }
}

/*
 * Tests time zones: finding them by text, caching, offsets at instants, local times in gaps and
 * overlaps, display names and custom providers. `Summer2024` is a hand-made history with two
 * changes, which lets the strategies be checked without relying on the host and then compared with
 * the host's Berlin zone. A host in Shanghai is installed before each test, because a test may
 * replace or remove it. Registered providers outlast the test that added them, so the order of the
 * provider tests matters.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { GregorianDate } from '#chrono/base/GregorianDate.ts';
import type { UnixTime } from '#chrono/base/UnixTime.ts';
import type { WallTime } from '#chrono/base/WallTime.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { GapResolver } from '#chrono/tz/GapResolver.ts';
import { localSeconds } from '#chrono/tz/localSeconds.ts';
import { NamedID } from '#chrono/tz/NamedID.ts';
import { NameStyle } from '#chrono/tz/NameStyle.ts';
import { OverlapResolver } from '#chrono/tz/OverlapResolver.ts';
import { FallbackTimezone, HistorizedTimezone, Timezone } from '#chrono/tz/Timezone.ts';
import { TransitionHistory } from '#chrono/tz/TransitionHistory.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { ZonalTransition } from '#chrono/tz/ZonalTransition.ts';
import type { ZoneModelProvider } from '#chrono/tz/ZoneModelProvider.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const { DEFAULT_CONFLICT_STRATEGY, STRICT_MODE } = Timezone;
const { PUSH_FORWARD, NEXT_VALID_TIME, ABORT } = GapResolver;
const { EARLIER_OFFSET, LATER_OFFSET } = OverlapResolver;
const HOUR = 3600;

beforeEach(() => installHost({ timeZone: 'Asia/Shanghai', now: Date.UTC(2024, 6, 1) }));

const seconds = (text: string) => Date.parse(`${text}Z`) / 1000;
/**
 * The last nanosecond of the given second, so a lookup that rounded up would land on the wrong
 * side of a change.
 */
const at = (text: string): UnixTime => ({ posixTime: seconds(text), nanosecond: 999_999_999 });

/** Parses a string such as "2024-03-31T02:30" into a date and a time. */
function local(text: string): [PlainDate, WallTime] {
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0] = text.split(/\D/).map(Number);
  return [PlainDate.of(year, month, day), PlainTime.of(hour, minute)];
}

/** The history of a +01:00 zone that has daylight saving time only in 2024. */
class Summer2024 extends TransitionHistory {
  /**
   * An entry holds the instant, the offset before, the offset after and the daylight saving part.
   * In March 02:00 jumps to 03:00 and in October 03:00 falls back to 02:00, both at 01:00 UTC. The
   * lookups below need ascending order.
   */
  private readonly changes = [
    new ZonalTransition(seconds('2024-03-31T01:00'), HOUR, 2 * HOUR, HOUR),
    new ZonalTransition(seconds('2024-10-27T01:00'), 2 * HOUR, HOUR, 0),
  ];

  isEmpty() {
    return false;
  }
  getStdTransitions() {
    return this.changes;
  }
  getTransitions() {
    return this.changes;
  }
  getInitialOffset() {
    return ZonalOffset.ofTotalSeconds(HOUR);
  }
  /**
   * A change applies from its own instant on, so the comparison includes equality; before the
   * first change the result is null.
   */
  getStartTransition({ posixTime }: UnixTime) {
    return this.changes.findLast((change) => change.posixTime <= posixTime) ?? null;
  }
  getNextTransition({ posixTime }: UnixTime) {
    return this.changes.find((change) => change.posixTime > posixTime) ?? null;
  }
  /**
   * Finds the change whose gap or overlap contains the local time. Adding the smaller and the
   * larger offset to the instant gives the interval in both cases: 02:00 up to but not including
   * 03:00, in March as in October.
   */
  getConflictTransition(date: GregorianDate, time: WallTime) {
    const localTime = Number(localSeconds(date, time));
    const isBetween = ({ posixTime, previousOffset, totalOffset }: ZonalTransition) =>
      localTime >= posixTime + Math.min(previousOffset, totalOffset) &&
      localTime < posixTime + Math.max(previousOffset, totalOffset);
    return this.changes.find(isBetween) ?? null;
  }
  getValidOffsets(date: GregorianDate, time: WallTime) {
    // Subtracting the standard offset puts local times outside gap and overlap on the right side
    // of a change: on March 31, 03:00 becomes 02:00 UTC, after the change at 01:00 UTC; on October
    // 27, 01:59 becomes 00:59 UTC, before it. A repeated time gets the later offset alone.
    const posixTime = Number(localSeconds(date, time)) - HOUR;
    return [ZonalOffset.ofTotalSeconds(this.getStartTransition({ posixTime, nanosecond: 0 })?.totalOffset ?? HOUR)];
  }
  dump(buffer: { append(text: string): unknown }) {
    buffer.append('2 changes');
  }
  override toString() {
    return 'summer';
  }
}

describe('local times in gaps and overlaps', () => {
  const historized = Timezone.of('Europe/Test', new Summer2024());

  // The columns give the UTC instants for the skipped 02:30 in March and the repeated 02:30 in
  // October, with null where the strategy throws. Pushing forward applies the old offset, so 02:30
  // is 01:30 UTC, or 03:30 on the new clock; the next valid time is the change itself at 01:00
  // UTC. In October the offset +02:00 gives 00:30 UTC and +01:00 gives 01:30 UTC.
  test.each([
    [PUSH_FORWARD.and(LATER_OFFSET), '2024-03-31T01:30', '2024-10-27T01:30'],
    [PUSH_FORWARD.and(EARLIER_OFFSET), '2024-03-31T01:30', '2024-10-27T00:30'],
    [NEXT_VALID_TIME.and(LATER_OFFSET), '2024-03-31T01:00', '2024-10-27T01:30'],
    [ABORT.and(EARLIER_OFFSET), null, '2024-10-27T00:30'],
    [STRICT_MODE, null, '2024-10-27T01:30'],
  ])('are resolved by %s', (strategy, skipped, repeated) => {
    const skippedTime = () => strategy.resolve(...local('2024-03-31T02:30'), historized);
    const message = 'local-date=2024-03-31, local-time=T02:30 [Europe/Test]';
    if (skipped) expect(skippedTime()).toBe(seconds(skipped));
    else expect(skippedTime).toThrow(`Invalid local timestamp due to timezone transition: ${message}`);
    expect(strategy.resolve(...local('2024-10-27T02:30'), historized)).toBe(seconds(repeated));
    expect(strategy.resolve(...local('2024-07-01T24:00'), historized)).toBe(seconds('2024-07-01T22:00'));
    expect(strategy.resolve(...local('1969-12-31T23:59'), historized)).toBe(-HOUR - 60);
    const isLater = repeated.endsWith('01:30');
    expect(strategy.getOffset(...local('2024-10-27T02:30'), historized).integralAmount).toBe(isLater ? HOUR : 2 * HOUR);
  });

  test('resolve the same in a host zone as in a zone with a history', () => {
    // Berlin had the same two changes in 2024, so both zones must agree.
    const berlin = Timezone.of('Europe/Berlin');
    for (const time of ['2024-03-31T02:30', '2024-10-27T02:30', '2024-10-27T24:00', '2024-07-01T12:00']) {
      const [expected, found] = [historized, berlin].map((zone) => ({
        offset: zone.getOffset(...local(time)),
        isInvalid: zone.isInvalid(...local(time)),
        instant: zone.strategy.resolve(...local(time), zone),
      }));
      expect(found).toEqual(expected);
    }
    expect(() => STRICT_MODE.resolve(...local('2024-03-31T02:30'), berlin)).toThrow('T02:30 [Europe/Berlin]');
    // This strategy needs the list of transitions, which a host zone does not expose, so it fails
    // even for an ordinary noon.
    expect(() => NEXT_VALID_TIME.and(LATER_OFFSET).resolve(...local('2024-07-01T12:00'), berlin)).toThrow(
      'Timezone provider does not expose its transition history.',
    );
  });

  test('have one shared strategy per pair of resolvers', () => {
    expect(LATER_OFFSET.and(PUSH_FORWARD)).toBe(DEFAULT_CONFLICT_STRATEGY);
    expect(STRICT_MODE.using(EARLIER_OFFSET)).toBe(ABORT.and(EARLIER_OFFSET));
    expect(STRICT_MODE.using(LATER_OFFSET)).toBe(STRICT_MODE);
    expect(`${DEFAULT_CONFLICT_STRATEGY}`).toBe('TransitionResolver:[gap=PUSH_FORWARD,overlap=LATER_OFFSET]');
  });
});

// The first two rows lie on either side of Berlin's change at 01:00 UTC. Etc names have the sign
// reversed, so 'Etc/GMT+5' is five hours behind UTC, while 'GMT+08:00' is read as a plain offset.
test.each([
  ['Europe/Berlin', '2024-03-31T00:59:59', '+01:00'],
  ['Europe/Berlin', '2024-03-31T01:00:00', '+02:00'],
  ['Europe/Berlin', '1890-01-01T00:00', '+00:53:28'],
  ['Asia/Kathmandu', '2024-01-01T00:00', '+05:45'],
  ['Etc/GMT+5', '2024-01-01T00:00', '-05:00'],
  ['GMT+08:00', '2024-01-01T00:00', '+08:00'],
])('%s at %s has the offset %s', (name, time, offset) => {
  expect(`${Timezone.of(name).getOffset(at(time))}`).toBe(offset);
});

test('beyond the range of Date, a host zone uses its last offset', () => {
  const zone = Timezone.of('Asia/Tokyo');
  // `Date` ends at 8.64e12 seconds on either side of 1970, far below this value.
  expect(`${zone.getOffset({ posixTime: 3e16, nanosecond: 0 })}`).toBe('+09:00');
  expect(zone.isInvalid(PlainDate.MIN, PlainTime.MIN)).toBe(false);
  // The last date is over 3e16 seconds from 1970, more than a double can count exactly, so the
  // result is a bigint. The 32,400 subtracted are Tokyo's nine hours.
  const midnight = BigInt(PlainDate.MAX.get(EpochDays.UNIX)) * 86_400n;
  expect(zone.strategy.resolve(PlainDate.MAX, PlainTime.of(0, 0, 1), zone)).toBe(midnight + 1n - 32_400n);
});

describe('a zone', () => {
  test.each([
    ['UTC', '[SingleOffsetTimezone:+00:00]', 'Z'],
    ['GMT0', '[SingleOffsetTimezone:+00:00]', 'Z'],
    ['DEFAULT~UT', '[SingleOffsetTimezone:+00:00]', 'Z'],
    ['GMT+8', '[SingleOffsetTimezone:+08:00]', 'UTC+08:00'],
    ['Asia/Tokyo', '[PlatformTimezone:Asia/Tokyo]', 'Asia/Tokyo'],
    ['PLATFORM~UTC', '[PlatformTimezone:GMT]', 'PLATFORM~UTC'],
    ['Etc/GMT-8', '[PlatformTimezone:Etc/GMT-8]', 'Etc/GMT-8'],
  ])('is found by "%s"', (text, zone, id) => {
    const found = Timezone.of(text);
    expect([String(found), found.iD.canonical()]).toEqual([zone, id]);
    expect(found.isFixed).toBe(text !== 'Asia/Tokyo');
    expect(Timezone.of(found.iD)).toEqual(found);
  });

  test.each([
    ['', 'Timezone key is empty.'],
    ['XYZ~Asia/Tokyo', 'Timezone model provider not registered: XYZ~Asia/Tokyo'],
    ['TZDB~Asia/Tokyo', 'TZDB provider not available: TZDB~Asia/Tokyo'],
    ['08:00', 'Missing sign.'],
    ['+19', 'Hour part out of range'],
  ])('throws for "%s", unless a fallback is passed', (text, message) => {
    expect(() => Timezone.of(text)).toThrow(message);
    expect(Timezone.of(text, new NamedID('Asia/Tokyo'))).toBe(Timezone.of('Asia/Tokyo'));
    // A fallback that cannot be resolved either leads to the system zone instead of an error.
    expect(Timezone.of(text, new NamedID(''))).toBe(Timezone.ofSystem());
  });

  test('from ofSystem is cached, while one from ofPlatform follows the host', () => {
    // Both zones are taken before the host changes. The system zone keeps Shanghai, even when
    // asked for again, while the platform zone takes its offset and id from the current host.
    const [system, platform] = [Timezone.ofSystem(), Timezone.ofPlatform()];
    expect(system).toBe(Timezone.of('Asia/Shanghai'));
    installHost({ timeZone: 'Asia/Tokyo' });
    expect([system, platform, Timezone.ofSystem()].map((zone) => `${zone.getOffset(at('2024-01-01T00:00'))}`)).toEqual([
      '+08:00',
      '+09:00',
      '+08:00',
    ]);
    expect(platform.iD).toEqual(new NamedID('Asia/Tokyo'));
  });

  test('is the same instance for the same id while it is cached', () => {
    const tokyo = Timezone.of('Asia/Tokyo');
    expect(Timezone.of('Asia/Tokyo')).toBe(tokyo);
    // Enough other ids to push Tokyo out of the cache, so the next lookup builds a new instance.
    for (let i = 0; i < 1000; i++) Timezone.of(`Nowhere/${i}`);
    expect(Timezone.of('Asia/Tokyo')).not.toBe(tokyo);
    Timezone.Cache.setCacheActive(false);
    expect(Timezone.of('Asia/Tokyo')).not.toBe(Timezone.of('Asia/Tokyo'));
    expect(Timezone.of('Asia/Tokyo')).toEqual(tokyo);
    // The cache setting is shared static state and has to be on again for the tests that follow.
    Timezone.Cache.setCacheActive(true);
    expect(() => Timezone.Cache.setMinimumCacheSize(-1)).toThrow('Negative timezone cache size: -1');
  });

  test('of the host supports only the default and strict strategies', () => {
    const zone = Timezone.of('Asia/Tokyo');
    const strict = zone.with(STRICT_MODE);
    expect([strict.strategy, strict.with(STRICT_MODE), zone.with(DEFAULT_CONFLICT_STRATEGY)]).toEqual([
      STRICT_MODE,
      strict,
      zone,
    ]);
    expect(() => zone.with(ABORT.and(EARLIER_OFFSET))).toThrow('TransitionResolver:[gap=ABORT,overlap=EARLIER_OFFSET]');
  });

  test('rounds a fractional offset down to whole seconds', () => {
    // Rounding goes towards minus infinity: 500 nanoseconds behind UTC become a full second
    // behind, while 80 nanoseconds ahead vanish.
    const offsets = [ZonalOffset.ofTotalSeconds(0, -500), ZonalOffset.ofTotalSeconds(27_940, 80)];
    expect(offsets.map((offset) => `${offset.getModel().iD}`)).toEqual(['-00:00:01', '+07:45:40']);
  });

  test('dumps a description of itself', () => {
    const texts = [ZonalOffset.UTC.getModel(), Timezone.of('Asia/Tokyo'), Timezone.of('X', new Summer2024())].map(
      (zone) => {
        let text = '';
        zone.dump({ append: (part: string) => (text += part) });
        return text.split('\\n').slice(2, -2);
      },
    );
    const strategy = ['*** Strategy:', `>>> ${DEFAULT_CONFLICT_STRATEGY}`, '*** History:'];
    expect(texts).toEqual([
      ['>>> Z', '*** Fixed offset:', '>>> +00:00'],
      ['>>> Asia/Tokyo', ...strategy, '>>> Not public!'],
      ['>>> X', ...strategy],
    ]);
  });

  test('uses its id as its display name', () => {
    const { SHORT_STANDARD_TIME, LONG_GENERIC_TIME } = NameStyle;
    const eight = ZonalOffset.ofTotalSeconds(8 * HOUR);
    expect(eight.getModel().getDisplayName(SHORT_STANDARD_TIME, 'en')).toBe('+08:00');
    expect(eight.getModel().getDisplayName(LONG_GENERIC_TIME, 'en')).toBe('UTC+08:00');
    expect(Timezone.getDisplayName(new NamedID('Asia/Tokyo'), LONG_GENERIC_TIME, 'en')).toBe('Asia/Tokyo');
    expect(() => Timezone.getDisplayName(eight, LONG_GENERIC_TIME, null as never)).toThrow('Missing locale.');
    expect([eight, ZonalOffset.UTC].map((offset) => offset.getStdFormatPattern('en'))).toEqual(['GMT±hh:mm', 'GMT']);
  });
});

// Etc names with a fixed offset turn into that offset, again with the sign reversed. The provider
// prefix is dropped, and no WINDOWS provider has to be registered for it.
test.each([
  ['Etc/GMT-8', 'UTC+08:00'],
  ['Etc/GMT+12', 'UTC-12:00'],
  ['Etc/Zulu', 'Z'],
  ['WINDOWS~Etc/UTC', 'Z'],
  ['GMT+5', 'UTC+05:00'],
  ['America/New_York', 'America/New_York'],
])('"%s" normalizes to %s', (text, id) => {
  expect(Timezone.normalize(text).canonical()).toBe(id);
});

describe('custom zone providers', () => {
  // Builds a provider that can load just 'summer'. For other ids `load` returns null, which passes
  // the lookup on to the fallback provider, if one is named.
  const provider = (name: string, fallback: string, aliases: Record<string, string> = {}): ZoneModelProvider => ({
    getAvailableIDs: () => new Set(['summer']),
    getAliases: () => new Map(Object.entries(aliases)),
    getFallback: () => fallback,
    getName: () => name,
    getLocation: () => '',
    getVersion: () => '7',
    load: (id) => (id === 'summer' ? new Summer2024() : null),
  });

  test('resolve their zones and aliases, and delegate the rest to the fallback', () => {
    // The aliases a and b form a chain that ends at 'summer'; c and d point at each other.
    // Following that loop must end, and the lookup then goes to the fallback with the original
    // name c.
    expect(Timezone.registerProvider(provider('OWN', 'PLATFORM', { a: 'b', b: 'summer', c: 'd', d: 'c' }))).toBe(true);
    expect(Timezone.registerProvider(provider('OWN', ''))).toBe(false);
    expect(Timezone.of('OWN~a')).toEqual(new HistorizedTimezone(new NamedID('OWN~a'), new Summer2024()));
    const tokyo = new FallbackTimezone(new NamedID('OWN~Asia/Tokyo'), Timezone.of('PLATFORM~Asia/Tokyo'));
    expect(Timezone.of('OWN~Asia/Tokyo')).toEqual(tokyo);
    expect(`${tokyo.getOffset(...local('2024-01-01T00:00'))}`).toBe('+09:00');
    expect(`${Timezone.of('OWN~c')}`).toBe('[FallbackTimezone:OWN~c,fallback=[PlatformTimezone:c]]');
    expect(Timezone.normalize('OWN~a').canonical()).toBe('summer');
    expect(Timezone.getVersion('OWN')).toBe('7');
    // Lists the registered providers, so it holds only while the next test has not yet added its
    // own.
    expect(Timezone.providerInfo).toBe(
      'Timezone:[default-provider=PLATFORM, registered={(name=PLATFORM)(name=OWN,version=7)}]',
    );
  });

  test('throw for a circular fallback or an unknown zone', () => {
    // A, B and C name one another in a circle. Registering accepts a fallback that does not exist
    // yet, and the circle shows up at the lookup.
    for (const [name, fallback] of [
      ['A', 'B'],
      ['B', 'C'],
      ['C', 'A'],
      ['LAST', ''],
    ] as const) {
      Timezone.registerProvider(provider(name, fallback));
    }
    expect(() => Timezone.of('A~x')).toThrow('Circular zone model provider fallback: A');
    expect(() => Timezone.of('LAST~x')).toThrow('Unknown timezone: LAST~x');
  });

  test.each([
    ['', 'Missing name of zone model provider.'],
    ['TZDB', 'TZDB provider cannot be registered after startup.'],
    ['PLATFORM', 'Platform provider cannot be replaced.'],
    ['DEFAULT', 'Default zone model provider cannot be overridden.'],
  ])('cannot be named "%s"', (name, message) => {
    expect(() => Timezone.registerProvider(provider(name, ''))).toThrow(message);
  });
});

test('a fixed offset cannot be combined with transitions', () => {
  expect(() => new HistorizedTimezone(ZonalOffset.ofTotalSeconds(8 * HOUR), new Summer2024())).toThrow(
    "Fixed zonal offset can't be combined with offset transitions: UTC+08:00",
  );
});

test('a transition reports its size and offsets, and validates them', () => {
  // With this last argument the change counts as daylight saving, yet nothing is subtracted from
  // the new offset: the standard offset stays at 7,200 seconds. The size is 7,200 - 3,600 = 3,600,
  // and the clock going forward makes it a gap.
  const unknown = new ZonalTransition(0, HOUR, 2 * HOUR, 2 ** 31 - 1);
  expect(unknown).toMatchObject({ size: HOUR, isGap: true, standardOffset: 2 * HOUR, isDaylightSaving: true });
  expect(() => new ZonalTransition(0, 64_801, 0, 0)).toThrow('Offset out of range: 64801');
});

test('without a host, only fixed offsets work', () => {
  // Removes the host that `beforeEach` installed. A fixed offset needs no host, whereas the
  // platform zone depends on it.
  CalendarWrapperUtils.dateConvert = null;
  expect(`${Timezone.of('+08:00').getOffset(at('2024-01-01T00:00'))}`).toBe('+08:00');
  expect(() => Timezone.ofPlatform().getOffset(at('2024-01-01T00:00'))).toThrow('The host has not installed');
});

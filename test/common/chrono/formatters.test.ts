import { beforeEach, expect, test } from 'vitest';
import { IndianCalendar } from '#chrono/calendar/IndianCalendar.ts';
import { FormatSupport } from '#chrono/FormatSupport.ts';
import { Attributes } from '#chrono/format/Attributes.ts';
import { DisplayMode } from '#chrono/format/DisplayMode.ts';
import { Leniency } from '#chrono/format/Leniency.ts';
import { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { Platform, SystemTemporalFormatter } from '#chrono/SystemFormatEngine.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { installHost } from '../../../pages/main/host/index.ts';

beforeEach(() => installHost({ timeZone: 'Asia/Shanghai', locale: 'zh-CN' }));

test('a formatter tells its settings', () => {
  const formatter = FormatSupport.createFormatter(PlainDate, 'yyyy-MM-dd', 'zh_CN');
  const own = new SystemTemporalFormatter(PlainDate, 'yyyy-MM-dd', 'zh_CN', Leniency.SMART, null);
  expect(own.equals(formatter)).toBe(true);
  const settings = formatter.getAttributes();
  expect(settings.get(Attributes.LENIENCY)).toBe(Leniency.SMART);
  expect(settings.get(Attributes.PARSE_MULTIPLE_CONTEXT)).toBe(true);
  expect(settings.contains(Attributes.TIMEZONE_ID)).toBe(false);
  const strict = formatter.with(Leniency.STRICT).withTimezone(ZonalOffset.ofTotalSeconds(28_800));
  expect(own.equals(strict)).toBe(false);
  expect(strict.getAttributes().get(Attributes.TIMEZONE_ID).canonical()).toBe('UTC+08:00');
});

test('a formatter of instants has the zone of the host', () => {
  const settings = Moment.localFormatter('yyyy-MM-dd HH:mm', Platform.PATTERN).getAttributes();
  expect(settings.get(Attributes.TIMEZONE_ID).canonical()).toBe('Asia/Shanghai');
});

test('local dates and times have formatters of their own type', () => {
  const { PATTERN } = Platform;
  for (const [type, formatter] of [
    [PlainDate, PlainDate.formatter('HH', PATTERN, 'zh-CN')],
    [PlainTime, PlainTime.localFormatter('HH', PATTERN)],
    [PlainTimestamp, PlainTimestamp.localFormatter('HH', PATTERN)],
  ] as const) {
    expect(new SystemTemporalFormatter(type, 'HH', 'zh-CN', Leniency.SMART, null).equals(formatter)).toBe(true);
  }
});

test('what has no pattern or no type of the library has no formatter', () => {
  expect(() => Moment.localFormatter(DisplayMode.FULL)).toThrow('Format pattern is empty.');
  expect(() => PlainTime.localFormatter(DisplayMode.FULL)).toThrow('Format pattern is empty.');
  expect(() => PlainDate.formatter(DisplayMode.FULL, 'en')).toThrow('Format pattern is empty.');
  expect(() => FormatSupport.createFormatter(IndianCalendar, 'd', 'en')).toThrow(
    'Not formattable: class IndianCalendar',
  );
});

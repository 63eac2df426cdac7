/*
 * Checks how date and time types create formatters and which attributes these carry, without
 * formatting or parsing any text. Most cases compare a result with a SystemTemporalFormatter built
 * by hand or read its attributes. The local variants take zone and locale from the host, so it is
 * installed before each test.
 */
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

test('a formatter exposes its attributes', () => {
  const formatter = FormatSupport.createFormatter(PlainDate, 'yyyy-MM-dd', 'zh_CN');
  const expected = new SystemTemporalFormatter(PlainDate, 'yyyy-MM-dd', 'zh_CN', Leniency.SMART, null);
  expect(expected.equals(formatter)).toBe(true);
  const attributes = formatter.getAttributes();
  expect(attributes.get(Attributes.LENIENCY)).toBe(Leniency.SMART);
  expect(attributes.get(Attributes.PARSE_MULTIPLE_CONTEXT)).toBe(true);
  expect(attributes.contains(Attributes.TIMEZONE_ID)).toBe(false);
  // Both calls return a formatter with the change applied and leave the first one as it was. The
  // offset of 28,800 seconds is 8 hours, hence UTC+08:00.
  const strict = formatter.with(Leniency.STRICT).withTimezone(ZonalOffset.ofTotalSeconds(28_800));
  expect(expected.equals(strict)).toBe(false);
  expect(strict.getAttributes().get(Attributes.TIMEZONE_ID).canonical()).toBe('UTC+08:00');
});

test('a local Moment formatter uses the host’s zone', () => {
  const attributes = Moment.localFormatter('yyyy-MM-dd HH:mm', Platform.PATTERN).getAttributes();
  expect(attributes.get(Attributes.TIMEZONE_ID).canonical()).toBe('Asia/Shanghai');
});

test('each local date and time type creates a formatter for itself', () => {
  const { PATTERN } = Platform;
  for (const [type, formatter] of [
    [PlainDate, PlainDate.formatter('HH', PATTERN, 'zh-CN')],
    [PlainTime, PlainTime.localFormatter('HH', PATTERN)],
    [PlainTimestamp, PlainTimestamp.localFormatter('HH', PATTERN)],
  ] as const) {
    // Equality covers the type, pattern, locale and leniency. Two of the formatters name no
    // locale, so their zh-CN has to come from the host. The pattern HH is accepted even for
    // PlainDate, since creating a formatter does not check it against the type.
    expect(new SystemTemporalFormatter(type, 'HH', 'zh-CN', Leniency.SMART, null).equals(formatter)).toBe(true);
  }
});

test('creating a formatter throws for a display mode or an unsupported type', () => {
  // A display mode fails when the formatter is created, not when it is first used.
  expect(() => Moment.localFormatter(DisplayMode.FULL)).toThrow('Format pattern is empty.');
  expect(() => PlainTime.localFormatter(DisplayMode.FULL)).toThrow('Format pattern is empty.');
  expect(() => PlainDate.formatter(DisplayMode.FULL, 'en')).toThrow('Format pattern is empty.');
  expect(() => FormatSupport.createFormatter(IndianCalendar, 'd', 'en')).toThrow(
    'Not formattable: class IndianCalendar',
  );
});

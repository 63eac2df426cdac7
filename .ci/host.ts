// Sample code of an external host, compiled against the library's type declarations. The deliberate error proves that
// the declarations resolve: if they didn't, every type would be `any`.
import * as common from '../out/common';

/**
 * Destructuring copies values, not types, so the annotations below still spell out the full path
 * from `common`.
 */
const { OVCalendar, util } = common.com.orvane.task;

/**
 * The annotation checks the literal against `LogInterface`, and the push then checks that
 * `logArray` takes that interface.
 */
export const sink: common.com.orvane.task.util.LogInterface = { log() {}, sendErrorToServer() {} };
util.Log.logArray.push(sink);

export const due: common.com.orvane.task.OVCalendar = new OVCalendar(2024, 0, 31, 9, 0, 0);
due.add(OVCalendar.MONTH, 1);
// @ts-expect-error: a field is a number, not a string
due.add('MONTH', 1);

const engine = new common.com.orvane.task.diff.TextDiffEngine();
export const edits: common.com.orvane.task.diff.TextDiffEngine.Diff[] = engine.diff_main('cat', 'cats');
/**
 * `TimeUnit` stands on the left as a type and on the right as a value, so the line compiles only
 * if the declarations export both under one name.
 */
export const hours: common.com.orvane.task.TimeUnit = common.com.orvane.task.TimeUnit.valueOf('HOURS');
export const sum: common.com.orvane.core.Decimal = common.com.orvane.core.Decimal.parse('0.1');
export const summary = new common.net.pellago.icalendar.model.property.Summary('Breakfast');

const { AmPmElement, Meridiem, Month, PlainDate } = common.net.ridi4z;
const { Attributes, OutputContext, TextWidth } = common.net.ridi4z.format;
const day = PlainDate.of(2024, 5, 15);
export const sameDay = PlainDate.axis().createFrom(day, Attributes.empty(), false);
export const halves = [AmPmElement.valueOf('AM_PM_OF_DAY'), ...AmPmElement.values()];
export const morning = Meridiem.AM.getDisplayName('en', TextWidth.WIDE, OutputContext.FORMAT);
/**
 * The number printed for May goes straight into `parseFromInt` below, so the two signatures have
 * to agree on the number type.
 */
export const may = PlainDate.MONTH_OF_YEAR.printToInt(Month.MAY, day, Attributes.empty());
export const isParsed = PlainDate.MONTH_OF_YEAR.parseFromInt(day, may);
export const nthWeekday: common.net.ridi4z.OrdinalWeekdayElement = PlainDate.WEEKDAY_IN_MONTH;

const { component, ICalTimeZone, property } = common.net.pellago.icalendar.model;
const zone = new component.VTimeZone();
/**
 * `typeof zone` names the instance type through the value, because `component` is a plain constant
 * and can't serve as a namespace in a type.
 */
export const declaration: typeof zone | null = new ICalTimeZone(zone).vTimeZone;
export const validators = [
  new component.VAlarm().getValidator(property.Method.PUBLISH),
  zone.getValidator(property.Method.PUBLISH),
  new component.VVenue().getValidator(property.Method.PUBLISH),
  new component.XComponent('X-ROOM').getValidator(property.Method.PUBLISH),
];

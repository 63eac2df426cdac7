// Sample code of an external host, compiled against the library's type declarations. The deliberate error proves that
// the declarations resolve: if they didn't, every type would be `any`.
import * as common from '../out/common';

const { OVCalendar, util } = common.com.orvane.task;

export const sink: common.com.orvane.task.util.LogInterface = { log() {}, sendErrorToServer() {} };
util.Log.logArray.push(sink);

export const due: common.com.orvane.task.OVCalendar = new OVCalendar(2024, 0, 31, 9, 0, 0);
due.add(OVCalendar.MONTH, 1);
// @ts-expect-error: a field is a number, not a string
due.add('MONTH', 1);

const engine = new common.com.orvane.task.diff.TextDiffEngine();
export const edits: common.com.orvane.task.diff.TextDiffEngine.Diff[] = engine.diff_main('cat', 'cats');
export const hours: common.com.orvane.task.TimeUnit = common.com.orvane.task.TimeUnit.valueOf('HOURS');
export const sum: common.com.orvane.core.Decimal = common.com.orvane.core.Decimal.parse('0.1');
export const summary = new common.net.pellago.icalendar.model.property.Summary('Breakfast');

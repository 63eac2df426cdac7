/*
 * Translates a due value into SQL conditions on the start and end columns. `of` classifies the
 * value, then the kind and whichever bounds are present select a builder method, which writes a
 * plain or a negated form according to `isLogicNot`. Conditions are combined through the query
 * builder passed in, which returns them without adding them to the query, so that is left to the
 * caller.
 */
import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { Kind } from '#task/constant/tasks.ts';
import { getDuedateTypeFromDueValue } from '../rules/dueValues.ts';
import { FilterDuedateType } from '../vocabulary.ts';
import { Properties } from './Property.ts';
import type { QueryBuilder } from './QueryBuilder.ts';
import { getBoundsOfDueValue, newRecurringWhereCondition } from './taskConditions.ts';
import type { StringCondition, WhereCondition } from './WhereCondition.ts';

const { TYPE_NODUE, TYPE_RECURRING, TYPE_OVERDUE, TYPE_NDAYS_LATER } = FilterDuedateType;

/**
 * Builds SQL conditions for due values. A task has a start, and an end if it spans a range. Each negation is written
 * out separately, because a NULL date satisfies neither a comparison nor its opposite. Notes dated before today are
 * normally excluded from both forms, unless the rule explicitly selects notes.
 * @internal
 */
export class DueDateConditions {
  private readonly start = Properties.StartDate;
  private readonly end = Properties.DueDate;
  private readonly isNote = Properties.Kind.eq(Kind.NOTE.name);
  private readonly isNotNote = Properties.Kind.notEq(Kind.NOTE.name);
  /**
   * These wrappers read `task` only when called, so they don't depend on it being set when the
   * fields are initialized. As arrow functions, they also keep `this` when methods destructure
   * them.
   */
  private readonly all: QueryBuilder['and'] = (...conditions) => this.task.and(...conditions);
  private readonly any: QueryBuilder['or'] = (...conditions) => this.task.or(...conditions);

  constructor(
    private readonly task: QueryBuilder,
    private readonly isLogicNot: boolean,
    private readonly hasNoteTypeRule: boolean,
    private readonly today = DateTimeUtils.getCurrentDate().getTimeInMillis(),
  ) {}

  /** Returns null for an unknown value. */
  of(dueValue: string): WhereCondition | null {
    const kind = getDuedateTypeFromDueValue(dueValue);
    if (kind === TYPE_RECURRING) return newRecurringWhereCondition(this.task, this.isLogicNot);
    if (kind === TYPE_NODUE) return this.isLogicNot ? this.dated() : this.start.isNull();
    const bounds = getBoundsOfDueValue(dueValue);
    if (!bounds) return null;
    const [from, to] = bounds;
    if (from !== null && to !== null) return this.within(from, to);
    if (from !== null) return kind === TYPE_NDAYS_LATER ? this.later(from) : this.since(from);
    // Both plain forms use `endsBy`, but `until` lets through notes that start at or after
    // `today`, while `overdue` rejects all notes unless the rule selects them.
    if (to !== null) return kind === TYPE_OVERDUE ? this.overdue(to) : this.until(to);
    return this.isLogicNot ? this.start.isNull() : this.dated();
  }

  /** Matches tasks that overlap [from, to). */
  within(from: number, to: number): WhereCondition {
    const { start, end, all, any } = this;
    if (!this.isLogicNot) {
      // The first branch takes tasks that start inside the window, with or without an end. The
      // second adds ranges that began earlier but run past `from`. For [100, 200), a range from 50
      // to 150 matches through the second branch.
      const condition = any(all(start.ge(from), start.lt(to)), all(end.gt(from), start.lt(to)));
      return this.withoutPastNotes(condition, this.isCurrent());
    }
    // A start before `from` is enough only when there is no end, since a range may still reach
    // into the window. For [100, 200), a range from 50 to 100 is outside because its end is
    // exclusive, but one from 50 to 150 is not.
    const isOutside = any(all(any(start.lt(from), start.ge(to)), end.isNull()), any(end.le(from), start.ge(to)));
    // Undated rows need their own branch in both arguments, because comparing a NULL start with a
    // bound or with `today` is never true.
    return this.withoutPastNotes(
      any(this.isUndated(), isOutside),
      any(this.isUndatedNote(), all(this.isNote, start.ge(this.today)), this.isNotNote),
    );
  }

  private since(from: number): WhereCondition {
    const { start, end, all, any } = this;
    if (!this.isLogicNot) {
      return this.withoutPastNotes(any(start.ge(from), all(end.isNotNull(), end.gt(from))), this.isCurrent());
    }
    const isCurrentNote = all(this.isNote, start.ge(this.today), start.le(Math.max(from, this.today)));
    return this.withoutPastNotes(
      any(this.isUndated(), all(start.lt(from), any(end.isNull(), end.le(from)))),
      any(this.isUndatedNote(), isCurrentNote, this.isNotNote),
    );
  }

  private until(to: number): WhereCondition {
    const { start, end, any } = this;
    if (!this.isLogicNot) return this.withoutPastNotes(this.endsBy(to), this.isCurrent());
    return this.withoutPastNotes(
      any(this.isUndated(), start.ge(to), end.gt(to)),
      any(this.isUndated(), start.ge(this.today), this.isNotNote),
    );
  }

  private overdue(day: number): WhereCondition {
    const { start, end, all, any } = this;
    return this.isLogicNot
      ? any(this.isUndated(), all(end.isNull(), start.ge(day)), end.gt(day))
      : this.withoutPastNotes(this.endsBy(day), this.isNotNote);
  }

  /** This range is never in the past, so it needs no check for past notes. */
  private later(day: number): WhereCondition {
    const { start, end, all, any } = this;
    // The null tests let undated tasks and tasks without an end satisfy the negation. Notes dated
    // before `today` satisfy it too.
    return this.isLogicNot
      ? all(any(start.isNull(), start.lt(day)), any(end.isNull(), end.le(day)))
      : any(start.ge(day), end.gt(day));
  }

  private dated(): WhereCondition {
    const { start, all, any } = this;
    return this.hasNoteTypeRule
      ? start.isNotNull()
      : any(all(this.isNote, start.isNotNull(), start.ge(this.today)), all(this.isNotNote, start.isNotNull()));
  }

  private withoutPastNotes(condition: WhereCondition, isNotPastNote: WhereCondition): WhereCondition {
    // A rule that selects notes gets the bare condition, past notes included.
    return this.hasNoteTypeRule ? condition : this.all(condition, isNotPastNote);
  }

  private endsBy(day: number): StringCondition {
    // The start decides only when there is no end. With `day` = 100, a lone start of 99 matches
    // and 100 does not, while a range ending at 100 matches.
    return this.any(this.all(this.end.isNull(), this.start.lt(day)), this.end.le(day));
  }

  private isUndated(): StringCondition {
    return this.all(this.start.isNull(), this.end.isNull());
  }

  private isUndatedNote(): StringCondition {
    return this.all(this.isNote, this.start.isNull(), this.end.isNull());
  }

  private isCurrent(): StringCondition {
    return this.any(this.start.ge(this.today), this.isNotNote);
  }
}

/**
 * Holds one task, note, checklist item or calendar event in a common shape, so that conditions can
 * test them all alike. The factories for the last three kinds take only the fields that suit the
 * kind and place them in the constructor's positional order, with null in the gaps. An omitted
 * argument arrives as undefined and so takes the constructor's default. The fields are public and
 * mutable, and filtering may change `dueDate` on the host's own object.
 */
type NullableString = string | null;
type Instant = number | null;

/** The constructor's parameters after `type`. */
type Fields = ConstructorParameters<typeof FilterData> extends [unknown?, ...infer Rest] ? Rest : never;

/** The fields of a host item that smart-list conditions can test. Dates are epoch milliseconds. */
export class FilterData {
  static readonly TYPE_TASK = 1;
  static readonly TYPE_NOTE = 2;
  static readonly TYPE_CHECKLIST = 3;
  static readonly TYPE_CALENDAR = 4;

  constructor(
    public type: number = FilterData.TYPE_TASK,
    public sid = '',
    public projectSid = '',
    public projectGroupSid: NullableString = null,
    /** The team that owns the item's list, or null for a personal list. */
    public teamSid: NullableString = null,
    public startDate: Instant = null,
    /** The end of the item's time range. Filtering sets it to null if it equals `startDate`. */
    public dueDate: Instant = null,
    public repeatFlag: NullableString = null,
    public tags: readonly string[] | null = null,
    /** Null or "-1" if the item is unassigned. */
    public assignSid: NullableString = null,
    public priority: number | null = null,
    public title: NullableString = null,
    public content: NullableString = null,
    public desc: NullableString = null,
    public completedTime: Instant = null,
  ) {}

  static create(type: number, ...fields: Fields): FilterData {
    return new FilterData(type, ...fields);
  }

  static createTask(...fields: Fields): FilterData {
    return new FilterData(FilterData.TYPE_TASK, ...fields);
  }

  /**
   * A note gets no due date, repeat rule or priority. The parameters are therefore not in the
   * constructor's positions: `tags` comes sixth here but ninth there.
   */
  static createNote(
    sid: string,
    projectSid: string,
    projectGroupSid?: NullableString,
    teamSid?: NullableString,
    startDate?: Instant,
    tags?: readonly string[] | null,
    assignSid?: NullableString,
    title?: NullableString,
    content?: NullableString,
  ): FilterData {
    const type = FilterData.TYPE_NOTE;
    // `as const` makes this a tuple of fixed length. Without it, the compiler couldn't match the
    // spread values to the constructor's parameters.
    const start = [sid, projectSid, projectGroupSid, teamSid, startDate] as const;
    return new FilterData(type, ...start, null, null, tags, assignSid, null, title, content);
  }

  /**
   * The null after `start` fills `dueDate`, so a checklist item has only a start date.
   * `filterData` drops checklist items that lack one.
   */
  static createChecklist(
    sid: string,
    projectSid: string,
    projectGroupSid?: NullableString,
    teamSid?: NullableString,
    startDate?: Instant,
    repeatFlag?: NullableString,
    tags?: readonly string[] | null,
    assignSid?: NullableString,
    priority?: number | null,
    title?: NullableString,
  ): FilterData {
    const type = FilterData.TYPE_CHECKLIST;
    const start = [sid, projectSid, projectGroupSid, teamSid, startDate] as const;
    return new FilterData(type, ...start, null, repeatFlag, tags, assignSid, priority, title);
  }

  /**
   * Events carry no group, team, tags, assignee or priority. The two nulls in `start` fill the
   * group and team, and the three after it fill the tags, assignee and priority.
   */
  static createCalendarEvent(
    sid: string,
    projectSid: string,
    startDate?: Instant,
    dueDate?: Instant,
    repeatFlag?: NullableString,
    title?: NullableString,
    content?: NullableString,
  ): FilterData {
    const type = FilterData.TYPE_CALENDAR;
    const start = [sid, projectSid, null, null, startDate, dueDate, repeatFlag] as const;
    return new FilterData(type, ...start, null, null, null, title, content);
  }

  /**
   * Leaves out `desc` and `completedTime`. Null tags print as "null", and an empty array prints as
   * "[]".
   */
  toString(): string {
    const tags = this.tags && `[${this.tags.join(', ')}]`;
    return (
      `FilterData(sid='${this.sid}', projectSid='${this.projectSid}', projectGroupSid=${this.projectGroupSid}, ` +
      `teamSid=${this.teamSid}, startDate=${this.startDate}, dueDate=${this.dueDate}, repeatFlag=${this.repeatFlag}, ` +
      `tags=${tags}, assignSid=${this.assignSid}, priority=${this.priority}, title=${this.title}, ` +
      `content=${this.content}, type=${this.type})`
    );
  }
}

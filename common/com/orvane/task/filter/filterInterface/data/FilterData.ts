type Text = string | null;
type Instant = number | null;

/** What a factory takes behind the kind of item. */
type Fields = ConstructorParameters<typeof FilterData> extends [unknown?, ...infer Rest] ? Rest : never;

/** One of the host's items as the conditions of a smart list see it. Dates are epoch milliseconds. */
export class FilterData {
  static readonly TYPE_TASK = 1;
  static readonly TYPE_NOTE = 2;
  static readonly TYPE_CHECKLIST = 3;
  static readonly TYPE_CALENDAR = 4;

  constructor(
    public type: number = FilterData.TYPE_TASK,
    public sid = '',
    public projectSid = '',
    public projectGroupSid: Text = null,
    /** The team that owns the item's list; none for a personal list. */
    public teamSid: Text = null,
    public startDate: Instant = null,
    /** The end of a span; filtering clears one that equals the start. */
    public dueDate: Instant = null,
    public repeatFlag: Text = null,
    public tags: readonly string[] | null = null,
    /** Nobody is none or "-1". */
    public assignSid: Text = null,
    public priority: number | null = null,
    public title: Text = null,
    public content: Text = null,
    public desc: Text = null,
    public completedTime: Instant = null,
  ) {}

  static create(type: number, ...fields: Fields): FilterData {
    return new FilterData(type, ...fields);
  }

  static createTask(...fields: Fields): FilterData {
    return new FilterData(FilterData.TYPE_TASK, ...fields);
  }

  static createNote(
    sid: string,
    projectSid: string,
    projectGroupSid?: Text,
    teamSid?: Text,
    startDate?: Instant,
    tags?: readonly string[] | null,
    assignSid?: Text,
    title?: Text,
    content?: Text,
  ): FilterData {
    const type = FilterData.TYPE_NOTE;
    const start = [sid, projectSid, projectGroupSid, teamSid, startDate] as const;
    return new FilterData(type, ...start, null, null, tags, assignSid, null, title, content);
  }

  static createChecklist(
    sid: string,
    projectSid: string,
    projectGroupSid?: Text,
    teamSid?: Text,
    startDate?: Instant,
    repeatFlag?: Text,
    tags?: readonly string[] | null,
    assignSid?: Text,
    priority?: number | null,
    title?: Text,
  ): FilterData {
    const type = FilterData.TYPE_CHECKLIST;
    const start = [sid, projectSid, projectGroupSid, teamSid, startDate] as const;
    return new FilterData(type, ...start, null, repeatFlag, tags, assignSid, priority, title);
  }

  static createCalendarEvent(
    sid: string,
    projectSid: string,
    startDate?: Instant,
    dueDate?: Instant,
    repeatFlag?: Text,
    title?: Text,
    content?: Text,
  ): FilterData {
    const type = FilterData.TYPE_CALENDAR;
    const start = [sid, projectSid, null, null, startDate, dueDate, repeatFlag] as const;
    return new FilterData(type, ...start, null, null, null, title, content);
  }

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

import { Enumeration } from '#core/Enumeration.ts';

/** What a task is made of. The host's task database stores the names. */
export class Kind extends Enumeration {
  static readonly typeName = 'com.orvane.task.Constants.Kind';
  static readonly TEXT = new Kind('TEXT', 0, 1);
  static readonly CHECKLIST = new Kind('CHECKLIST', 1, 2);
  static readonly NOTE = new Kind('NOTE', 2, 3);
  static readonly Companion = Kind;

  private constructor(
    name: string,
    ordinal: number,
    private readonly number: number,
  ) {
    super(name, ordinal);
  }

  value(): number {
    return this.number;
  }

  /** Unknown kinds read as plain text, so an older client still shows a newer client's task. */
  static getKind(kind: string | number | null): Kind {
    const wanted = typeof kind === 'string' ? kind.toUpperCase() : kind;
    return Kind.values().find(({ name, number }) => name === wanted || number === wanted) ?? Kind.TEXT;
  }
}

/** The status of a task: won't do, open, archived or completed. An archived task counts as completed. */
export const TaskStatus = { ABANDONED: -1, UNCOMPLETED: 0, ARCHIVED: 1, COMPLETED: 2 } as const;

/** The words of a smart list's status condition. */
export const TaskStatusKey = {
  COMPLETED: 'completed',
  UNCOMPLETED: 'uncompleted',
  IN_PROGRESS: 'inProgress',
  WONT_DO: 'wontDo',
} as const;

export const CheckListCompletionStatus = { UNCOMPLETED: 0, COMPLETED: 1 } as const;

/** The values that a task's priority may take, from the highest. */
const priorities: readonly number[] = [5, 3, 1, 0];

export const PriorityLevel = {
  LEVEL_0: 0,
  LEVEL_1: 1,
  LEVEL_2: 2,
  LEVEL_3: 3,
  LEVEL_4: 4,
  LEVEL_5: 5,
  PRIORITIES: priorities,

  correctErrorValue(level: number): number {
    return priorities.includes(level) ? level : 0;
  },
} as const;

/** The kind of an attached file. */
export class FileType extends Enumeration {
  static readonly typeName = 'com.orvane.task.Constants.FileType';
  static readonly IMAGE = new FileType('IMAGE', 0);
  static readonly VOICE = new FileType('VOICE', 1);
  static readonly OTHER = new FileType('OTHER', 2);
  static readonly AUDIO = new FileType('AUDIO', 3);
  static readonly Companion = FileType;

  /** A stored "VOICE" reads as any other sound. */
  static getFileType(name: string | null): FileType {
    if (name === 'IMAGE') return FileType.IMAGE;
    return name === 'VOICE' || name === 'AUDIO' ? FileType.AUDIO : FileType.OTHER;
  }

  static isAudio(type: FileType): boolean {
    return type === FileType.VOICE || type === FileType.AUDIO;
  }
}

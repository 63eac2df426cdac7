import { Enumeration } from '#core/Enumeration.ts';

/** A task's content type. The host's task database stores the names. */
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

  /** Falls back to TEXT for unknown kinds, so that an older client still shows a newer client's task. */
  static getKind(kind: string | number | null): Kind {
    const key = typeof kind === 'string' ? kind.toUpperCase() : kind;
    return Kind.values().find(({ name, number }) => name === key || number === key) ?? Kind.TEXT;
  }
}

/** The status of a task: won't do, open, archived or completed. An archived task counts as completed. */
export const TaskStatus = { ABANDONED: -1, UNCOMPLETED: 0, ARCHIVED: 1, COMPLETED: 2 } as const;

/** The values of a smart list's status condition. */
export const TaskStatusKey = {
  COMPLETED: 'completed',
  UNCOMPLETED: 'uncompleted',
  IN_PROGRESS: 'inProgress',
  WONT_DO: 'wontDo',
} as const;

export const CheckListCompletionStatus = { UNCOMPLETED: 0, COMPLETED: 1 } as const;

/** The valid task priorities, highest first. */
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

  /** Maps "VOICE" to AUDIO, and unknown names to OTHER. */
  static getFileType(name: string | null): FileType {
    if (name === 'IMAGE') return FileType.IMAGE;
    return name === 'VOICE' || name === 'AUDIO' ? FileType.AUDIO : FileType.OTHER;
  }

  static isAudio(type: FileType): boolean {
    return type === FileType.VOICE || type === FileType.AUDIO;
  }
}

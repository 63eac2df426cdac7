/*
 * Defines the values that user settings take, as constant tables and as enumerations that turn a
 * raw setting back into an entry. Two of the enumerations are looked up by ordinal and two by a
 * text key, which the shared base class `KeyedEnumeration` holds. Each lookup returns a default
 * entry for input that it doesn't recognise, so callers get no null and no exception, but can't
 * tell a bad value from a real default. The base class has to stay above its subclasses, because
 * `extends` is evaluated while the module loads.
 */
import { Enumeration } from '#core/Enumeration.ts';

/** What a focus timer session is attached to. */
export const PomoUsageType = { TASK: 0, HABIT: 1 } as const;

export const MeridiemType = { TYPE_24_HOUR: 0, TYPE_AM_PM: 1 } as const;

export const TabFragmentId = {
  FRAGMENT_ID_UNKNOWN: 0,
  FRAGMENT_ID_TASK: 1,
  FRAGMENT_ID_CALENDAR: 2,
  FRAGMENT_ID_POMO: 3,
  FRAGMENT_ID_SETTINGS: 4,
  FRAGMENT_ID_SEARCH: 5,
  FRAGMENT_ID_HABIT: 6,
} as const;

/**
 * These numbers aren't day offsets: today is 1 rather than 0, and 7 follows 3. Map them case by
 * case instead of adding them to a date.
 */
export const DefaultDueDateType = {
  NO_DATE: 0,
  TODAY: 1,
  TOMORROW: 2,
  DAY_AFTER_TOMORROW: 3,
  NEXT_WEEK: 7,
} as const;

export const DefaultCrateNewTaskTimeMode = { TIME_POINT: 0, TIME_DURATION: 1 } as const;

export const TaskDefaultToAddType = { ADD_TO_TOP: 0, ADD_TO_BOTTOM: 1 } as const;

/** The property that determines the colour of a calendar cell. */
export const CellColorType = { LIST: 'list', TAG: 'tag', PRIORITY: 'priority' } as const;

export const TimelineRange = { DAY: 'day', WEEK: 'week', MONTH: 'month', YEAR: 'year' } as const;

/** Keys of the quick-date options, and the preference keys and defaults for their times of day. */
export const CustomQuickDatePK = {
  PICK_DATE_TODAY_SOMETIME: 'pick_today_time_custom',
  SMART_TIME_1: 'smart_time_1',
  SMART_TIME_2: 'smart_time_2',
  PICK_DATE_TODAY: 'pick_date_today',
  PICK_DATE_TOMORROW: 'pick_date_tomorrow',
  PICK_DATE_LATER: 'pick_date_next_week',
  PICK_DATE_CUSTOM: 'pick_date_custom',
  PICK_DATE_CLEAR_DATE: 'pick_date_clear_date',
  PREFERENCE_CUSTOM_QUICK_DATE_MORNING: 'prefkey_custom_smart_date_morning',
  PREFERENCE_CUSTOM_QUICK_DATE_AFTERNOON: 'prefkey_custom_smart_date_afternoon',
  PREFERENCE_CUSTOM_QUICK_DATE_EVENING: 'prefkey_custom_smart_date_evening',
  PREFERENCE_CUSTOM_QUICK_DATE_NIGHT: 'prefkey_custom_smart_date_night',
  CUSTOM_QUICK_DATE_MORNING_DEFAULT_VALUE: '09:00',
  CUSTOM_QUICK_DATE_AFTERNOON_DEFAULT_VALUE: '13:00',
  CUSTOM_QUICK_DATE_EVENING_DEFAULT_VALUE: '17:00',
  CUSTOM_QUICK_DATE_NIGHT_DEFAULT_VALUE: '20:00',
} as const;

/** Where overdue tasks appear in a list. */
export class PosOfOverdue extends Enumeration {
  static readonly typeName = 'com.orvane.task.Constants.PosOfOverdue';
  /**
   * The lookup below uses the ordinal as an index into `values()`, so the declaration order and
   * these numbers must stay in step.
   */
  static readonly TOP_OF_LIST = new PosOfOverdue('TOP_OF_LIST', 0);
  static readonly BOTTOM_OF_LIST = new PosOfOverdue('BOTTOM_OF_LIST', 1);
  /**
   * Refers to the class itself, so a static method called through `Companion` is the same one as
   * on the class.
   */
  static readonly Companion = PosOfOverdue;

  /**
   * An index outside the entries reads as undefined and becomes TOP_OF_LIST. For example, 1 gives
   * BOTTOM_OF_LIST, while 2 and -1 give TOP_OF_LIST.
   */
  static getPosOfOverdue(ordinal: number): PosOfOverdue {
    return PosOfOverdue.values()[ordinal] ?? PosOfOverdue.TOP_OF_LIST;
  }
}

/** When a reminder opens its pop-up window. */
export class NotificationMode extends Enumeration {
  static readonly typeName = 'com.orvane.task.Constants.NotificationMode';
  static readonly NOT_SHOW_REMINDER_POPUP_WINDOW = new NotificationMode('NOT_SHOW_REMINDER_POPUP_WINDOW', 0);
  static readonly ALWAYS_SHOW_REMINDER_POPUP_WINDOW = new NotificationMode('ALWAYS_SHOW_REMINDER_POPUP_WINDOW', 1);
  static readonly SHOW_REMINDER_POPUP_WINDOW_EXCEPT_FULLSCREEN = new NotificationMode(
    'SHOW_REMINDER_POPUP_WINDOW_EXCEPT_FULLSCREEN',
    2,
  );
  static readonly Companion = NotificationMode;

  /**
   * An unknown ordinal such as 3 selects the entry that shows no pop-up.
   */
  static getNotificationMode(ordinal: number): NotificationMode {
    return NotificationMode.values()[ordinal] ?? NotificationMode.NOT_SHOW_REMINDER_POPUP_WINDOW;
  }
}

/** An enum whose `toString` returns the key that it is stored as, rather than its name. */
abstract class KeyedEnumeration extends Enumeration {
  constructor(
    name: string,
    ordinal: number,
    private readonly key: string,
  ) {
    // The key is assigned only after this call returns, so `toString` would give undefined if it
    // ran inside the base constructor.
    super(name, ordinal);
  }

  /**
   * The subclasses' lookups compare with this result, since the private key is out of their reach.
   * Changing an entry's key therefore makes values stored under the old one fall back to the
   * default.
   */
  override toString(): string {
    return this.key;
  }
}

/** The day that the "later" option selects. */
export class LaterConf extends KeyedEnumeration {
  static readonly typeName = 'com.orvane.task.Constants.LaterConf';
  static readonly SATURDAY = new LaterConf('SATURDAY', 0, 'sat');
  static readonly SUNDAY = new LaterConf('SUNDAY', 1, 'sun');
  static readonly NEXT_MONDAY = new LaterConf('NEXT_MONDAY', 2, 'mon');
  static readonly Companion = LaterConf;

  /**
   * Matches the key exactly, not the name: 'sun' gives SUNDAY, but 'SUNDAY', 'Sun' and null all
   * give NEXT_MONDAY.
   */
  static getLaterConfByConf(conf: string | null): LaterConf {
    return LaterConf.values().find((entry) => entry.toString() === conf) ?? LaterConf.NEXT_MONDAY;
  }
}

/** The action triggered by swiping a task. */
export class SwipeOption extends KeyedEnumeration {
  static readonly typeName = 'com.orvane.task.Constants.SwipeOption';
  static readonly MARK_DONE_TASK = new SwipeOption('MARK_DONE_TASK', 0, 'mark_done_task');
  static readonly CHANGE_DUE_DATE = new SwipeOption('CHANGE_DUE_DATE', 1, 'change_due_date');
  static readonly CHANGE_PRIORITY = new SwipeOption('CHANGE_PRIORITY', 2, 'change_priority');
  static readonly MOVE_TASK = new SwipeOption('MOVE_TASK', 3, 'move_task');
  static readonly DELETE_TASK = new SwipeOption('DELETE_TASK', 4, 'delete_task');
  static readonly NONE = new SwipeOption('NONE', 5, 'none');
  static readonly START_POMO = new SwipeOption('START_POMO', 6, 'start_pomo');
  static readonly ESTIMATE_POMO = new SwipeOption('ESTIMATE_POMO', 7, 'estimate_pomo');
  static readonly ADD_TAG = new SwipeOption('ADD_TAG', 8, 'add_tag');
  static readonly EDIT = new SwipeOption('EDIT', 9, 'edit');
  static readonly PIN = new SwipeOption('PIN', 10, 'pin');
  static readonly TASK_WONT_DO = new SwipeOption('TASK_WONT_DO', 11, 'task_wont_do');
  static readonly Companion = SwipeOption;

  /**
   * The search goes by key, so the ordinals play no part in it. Null and unknown keys give NONE,
   * just as a stored 'none' does.
   */
  static getSwipeOptionByOption(option: string | null): SwipeOption {
    return SwipeOption.values().find((entry) => entry.toString() === option) ?? SwipeOption.NONE;
  }
}

/** Date format patterns for the host's formatter. Some include Chinese literals, for use in Chinese locales. */
export class DatePattern {
  static readonly YMD = 'yyyyMMdd';
  static readonly Y_M_D = 'yyyy-MM-dd';
  static readonly YMD_MDY = 'MM-dd-yyyy';
  static readonly YMD_DMY = 'dd-MM-yyyy';
  static readonly HM_COLON_24 = 'HH:mm';
  static readonly HM_COLON_12 = 'hh:mmaa';
  static readonly HM_COLON_12_CHINA = 'aahh:mm';
  /**
   * The quotes make the last H literal text; unquoted it would be another hour field. Nine o'clock
   * gives 09 H.
   */
  static readonly HH_COLON_24 = "HH 'H'";
  static readonly HH_COLON_24_CHINA = "HH '时'";
  static readonly HH_COLON_12 = 'hh aa';
  static readonly HH_COLON_12_CHINA = "aahh'时'";
  static readonly SHORT_DATE_FORMAT = 'MM-dd HH:mm';
  static readonly WEEKDAY_MEDIUM = 'EEE';
  static readonly ABBR_MONTH_OF_YEAR = 'MMM';
  static readonly WMD = 'EEE, MMM d';
  static readonly WDM = 'EEE, d MMM';
  static readonly MD = 'MMMd日, ';
  /**
   * YYYY is the week-based year, which has to go with ww: by ISO weeks, 30 December 2024 gives
   * 202501, while yyyy would give 202401.
   */
  static readonly YY_WW = 'YYYYww';
  static readonly MD2 = 'MMMd日';
  static readonly WMD2 = 'MMM d';
  static readonly WDM2 = 'd MMM';
  static readonly HH = 'HH';

  /**
   * Private because the class holds only static constants.
   */
  private constructor() {}
}

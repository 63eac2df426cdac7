const serverDate = /^(\d{4})-(\d\d)-(\d\d)T(\d\d):(\d\d):(\d\d).*([+-])(\d\d)(\d\d)$/s;

/** Parses and formats dates in the server's format: "2024-02-29T10:00:00.000+0800". */
export class DateHelper {
  /** Ignores the milliseconds. Returns undefined for a string in any other format. */
  static parseUTCString(text?: string | null): Date | undefined {
    const match = text && serverDate.exec(text);
    if (!match) return undefined;
    const [year, month, day, hour, minute, second] = match.slice(1, 7).map(Number);
    const offset = 60 * Number(match[8]) + Number(match[9]);
    const date = new Date(0);
    date.setUTCFullYear(year, month - 1, day);
    date.setUTCHours(hour, minute + (match[7] === '+' ? -offset : offset), second);
    return date;
  }

  /** Returns local midnight of a day given as a number such as 20240229. */
  static parseTimeStamp(day: number): Date {
    const date = new Date(0);
    date.setHours(0, 0, 0, 0);
    date.setFullYear(Math.trunc(day / 10_000), Math.trunc((day % 10_000) / 100) - 1, day % 100);
    return date;
  }

  static formatToServerDate(date: Date = new Date()): string {
    const truncated = new Date(date);
    truncated.setUTCMilliseconds(0);
    return truncated.toISOString().replace('Z', '+0000');
  }
}

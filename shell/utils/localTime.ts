const twoDigits = (part: number) => String(part).padStart(2, '0');

/** Formats an instant as "YYYY-MM-DD HH:mm:ss" in the local time zone. */
export function localTime(date: Date): string {
  const day = `${String(date.getFullYear()).padStart(4, '0')}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
  return `${day} ${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}:${twoDigits(date.getSeconds())}`;
}

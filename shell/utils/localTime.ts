const two = (part: number) => String(part).padStart(2, '0');

/** Formats an instant as "YYYY-MM-DD HH:mm:ss" in the local time zone. */
export function localTime(at: Date): string {
  const day = `${String(at.getFullYear()).padStart(4, '0')}-${two(at.getMonth() + 1)}-${two(at.getDate())}`;
  return `${day} ${two(at.getHours())}:${two(at.getMinutes())}:${two(at.getSeconds())}`;
}

/**
 * Reads and edits the KEY=value parts of a rule string without parsing the rule. The parts follow the first colon.
 * Anything after a second colon is ignored, and edits drop it. Keys are case-sensitive.
 */
import { StringUtils } from '#task/StringUtils.ts';

type Text = string | null | undefined;

function splitRule(text: string): { head: string; parts: string[] } | null {
  const [head = '', body] = text.split(':', 2);
  return body === undefined ? null : { head, parts: body.split(';') };
}

const prefixOf = (key: string) => (key.includes('=') ? key : `${key}=`);

/** The value of the first part with this key. A part with a second "=" is ignored. */
function getValueByKey(key: Text, text: Text): string | null {
  if (!key || !text?.includes(key)) return null;
  const prefix = prefixOf(key);
  for (const part of splitRule(text)?.parts ?? []) {
    if (!part.startsWith(prefix)) continue;
    const [, value, extra] = part.split('=');
    if (value !== undefined && extra === undefined) return value;
  }
  return null;
}

/** Replaces the value of every part with this key. A missing key is not added. */
function setValueToRRule(key: string, value: number, text: string): string {
  const rule = splitRule(text);
  if (!rule) return text;
  const prefix = prefixOf(key);
  return `${rule.head}:${rule.parts.map((part) => (part.startsWith(prefix) ? prefix + value : part)).join(';')}`;
}

/** The value of a key, or the empty string. */
export function getStringFromRRule(key: Text, text: Text): string {
  return getValueByKey(key, text) ?? '';
}

/** The value of a key, or the default if it is missing or not an integer. */
export function getIntFromRRule(key: Text, text: Text, defaultValue = -1): number {
  const value = getValueByKey(key, text);
  return value === null ? defaultValue : StringUtils.parseInt(value, defaultValue);
}

/** Removes every part with this key, unless no part would remain. */
export function removeKeyValueFromRRule(key: string, text: string): string {
  const rule = splitRule(text);
  const prefix = prefixOf(key);
  const kept = rule?.parts.filter((part) => !part.startsWith(prefix));
  return rule && kept?.length ? `${rule.head}:${kept.join(';')}` : text;
}

/**
 * The COUNT. Returns 0 if the string has no "COUNT=", and -1 if the value can't be parsed or "COUNT=" only occurs in a
 * longer key, such as OZ_COMPLETEDCOUNT.
 */
export function getRepeatCount(text: Text): number {
  return text?.includes('COUNT=') ? getIntFromRRule('COUNT', text) : 0;
}

/** Replaces an existing COUNT. */
export function setRepeatCount(text: string, count: number): string {
  return setValueToRRule('COUNT', count, text);
}

/** The unparsed UNTIL value, or the empty string. */
export function getRepeatUntil(text: Text): string {
  return getStringFromRRule('UNTIL', text);
}

/** The stage of a forgetting-curve rule, or -1. */
export function getCycleCount(text: Text): number {
  return getIntFromRRule('CYCLE', text);
}

/** Replaces an existing CYCLE. */
export function setCycleCount(text: string, cycle: number): string {
  return setValueToRRule('CYCLE', cycle, text);
}

/** Adds the "RRULE:" prefix to a rule string that has none, such as one from a calendar feed. */
export function withRuleName(text: string): string {
  return text.includes(':') ? text : `RRULE:${text}`;
}

/** Whether the string is missing, empty or the marker for a task that doesn't repeat. */
export function isNoRule(text: Text): text is null | undefined | '' | 'RRULE:FREQ=NONE' {
  return !text || text === 'RRULE:FREQ=NONE';
}

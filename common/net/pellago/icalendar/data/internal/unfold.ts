import { once } from '#core/once.ts';
import { Property } from '../../model/Property.ts';

/** Matches the start of a content line, or the end of the text. */
const lineStart = once(() => {
  const names = Object.values(Property).filter(
    (name) => typeof name === 'string' && name !== Property.EXPERIMENTAL_PREFIX,
  );
  return new RegExp(`(?:BEGIN|END|${names.join('|')}|X-[\\w-]+)[:;]|\\s*$`, 'y');
});

/**
 * Joins folded lines. Some feeds also escape their line ends as `\r\n`. Such an escape ends the line if a content line
 * or the end of the text follows; otherwise it is a line break inside a text value.
 */
export function unfold(text: string): string {
  const unfolded = text.replace(/^\uFEFF/, '').replace(/(?:\r\n|\r|\n)[ \t]/g, '');
  if (!unfolded.includes('\\r')) return unfolded;
  return unfolded.replace(/\\(?:r(?:\\n)?( ?)|.)/gs, (pair, space: string | undefined, at: number) => {
    if (space === undefined) return pair;
    if (space) return '';
    const next = lineStart();
    next.lastIndex = at + pair.length;
    return next.test(unfolded) ? '\n' : '\\n';
  });
}

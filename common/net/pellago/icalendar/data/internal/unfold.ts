import { once } from '#core/once.ts';
import { Property } from '../../model/Property.ts';

/** A content line, or nothing more. The names of `Property` include the prefix of free ones. */
const afterLine = once(() => {
  const names = Object.values(Property).filter(
    (name) => typeof name === 'string' && name !== Property.EXPERIMENTAL_PREFIX,
  );
  return new RegExp(`(?:BEGIN|END|${names.join('|')}|X-[\\w-]+)[:;]|\\s*$`, 'y');
});

/**
 * Joins the lines that a feed has folded. Some feeds come with their line ends escaped: those end lines too, if a line or
 * the end follows, and in the middle of a text they are the line breaks of that text.
 */
export function unfold(text: string): string {
  const unfolded = text.replace(/^\uFEFF/, '').replace(/(?:\r\n|\r|\n)[ \t]/g, '');
  if (!unfolded.includes('\\r')) return unfolded;
  return unfolded.replace(/\\(?:r(?:\\n)?( ?)|.)/gs, (pair, blank: string | undefined, at: number) => {
    if (blank === undefined) return pair;
    if (blank) return '';
    const next = afterLine();
    next.lastIndex = at + pair.length;
    return next.test(unfolded) ? '\n' : '\\n';
  });
}

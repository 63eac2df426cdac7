import { once } from '#core/once.ts';
import { Property } from '../model/Property.ts';

/** Where a content line may begin. The names of `Property` include the prefix of free ones. */
const lineStart = once(() => {
  const names = Object.values(Property).filter(
    (name) => typeof name === 'string' && name !== Property.EXPERIMENTAL_PREFIX,
  );
  return new RegExp(`(?:BEGIN|END|${names.join('|')}|X-[\\w-]+)[:;]`, 'y');
});

/**
 * Joins the lines that a feed has folded. Some feeds come with their line ends escaped: those end lines too, if a line
 * follows, and in the middle of a text they are the line breaks of that text.
 */
export function unfold(text: string): string {
  const unfolded = text.replace(/^\uFEFF/, '').replace(/(?:\r\n|\r|\n)[ \t]/g, '');
  if (!unfolded.includes('\\r')) return unfolded;
  return unfolded.replace(/\\(?:r(?:\\n)?( ?)|.)/gs, (pair, blank: string | undefined, at: number) => {
    if (blank === undefined) return pair;
    if (blank) return '';
    const start = lineStart();
    start.lastIndex = at + pair.length;
    return start.test(unfolded) ? '\n' : '\\n';
  });
}

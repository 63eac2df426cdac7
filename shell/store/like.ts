// Replaces SQLite's LIKE, which ignores case for ASCII letters only: "молоко" has to find "Молоко".

const MAX_CACHED_PATTERNS = 100;
const cache = new Map<string, RegExp[]>();

/** SQL's `text LIKE pattern ESCAPE escape`: 1 or 0, and null if an argument is null. */
export function like(pattern: unknown, text: unknown, escape: unknown): number | null {
  if (pattern === null || text === null || escape === null) return null;
  const key = `${escape}\0${pattern}`;
  let segments = cache.get(key);
  if (!segments) {
    if (cache.size >= MAX_CACHED_PATTERNS) cache.clear();
    cache.set(key, (segments = compile(foldCase(String(pattern)), foldCase(String(escape)))));
  }
  const folded = foldCase(String(text));
  let position = 0;
  for (const segment of segments) {
    segment.lastIndex = position;
    if (!segment.test(folded)) return 0;
    position = segment.lastIndex;
  }
  return 1;
}

/** Splits the pattern at "%" into one regular expression per segment. Matching them in turn avoids backtracking. */
function compile(pattern: string, escape: string): RegExp[] {
  const segments: string[] = [];
  let source = '^';
  let isEscaped = false;
  for (const character of pattern) {
    if (!isEscaped && character === escape) {
      isEscaped = true;
      continue;
    }
    if (isEscaped || (character !== '%' && character !== '_'))
      source += `\\u{${character.codePointAt(0)?.toString(16)}}`;
    else if (character === '_') source += '.';
    else {
      segments.push(source);
      source = '';
    }
    isEscaped = false;
  }
  if (source !== '') segments.push(`${source}$`);
  return segments.map((segment) => new RegExp(segment, 'gsu'));
}

/**
 * Must agree with the library's in-memory keyword filter, which lower-cases each letter regardless of its neighbours.
 * Some stored tags have an i with a separate dot, the standard lower case of "İ". They have to match a plain i.
 */
function foldCase(text: string): string {
  if (!/[\u0307İΣ]/.test(text)) return text.toLowerCase();
  return text.replaceAll('Σ', 'σ').toLowerCase().replaceAll('i\u0307', 'i');
}

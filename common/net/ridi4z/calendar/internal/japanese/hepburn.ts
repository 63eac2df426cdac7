/** No transcription of an era is longer, so a search need not read further. */
const MAX_LENGTH = 32;

/** Maps commonly typed substitutes to the characters that the era table uses. */
const REPLACEMENTS = new Map([
  ['Ô', 'Ō'],
  ['ô', 'ō'],
  ['Û', 'Ū'],
  ['û', 'ū'],
  ["'", '’'],
  [' ', '-'],
]);

/** Normalizes up to 32 code units from the offset to the era table's spelling: capitalized, macrons, ’ and hyphens. */
export function hepburn(text: string, offset: number): string {
  return text
    .slice(offset, offset + MAX_LENGTH)
    .split('')
    .map((unit, index) => (index === 0 ? upperCase(unit) : unit.toLowerCase()[0]))
    .map((unit) => REPLACEMENTS.get(unit) ?? unit)
    .join('');
}

/** Leaves a letter such as ß, whose upper case is two letters, as it is. */
function upperCase(unit: string): string {
  const upper = unit.toUpperCase();
  return upper.length === 1 ? upper : unit;
}

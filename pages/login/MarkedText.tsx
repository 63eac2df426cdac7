/** A text of the page with its links. */
export function MarkedText({ children }: { children: string }) {
  // Each link gives two parts of its own: its address and its text.
  const parts = children.split(/<a href="(.*?)">(.*?)<\/a>/);
  return parts.map((part, index) => {
    if (index % 3 === 1) return null;
    return index % 3 === 2 ? (
      <a key={part} href={parts[index - 1]}>
        {part}
      </a>
    ) : (
      part
    );
  });
}

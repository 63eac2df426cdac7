import { SiteStatus } from './site.ts';

/**
 * Renders a translated string that contains `<a href>` links to the web site. Without a server only their text is
 * shown. Any other markup stays plain text.
 */
export function MarkedText({ children }: { children: string }) {
  // Each link adds two parts, one per capture group: its URL and its text.
  const parts = children.split(/<a href="(.*?)">(.*?)<\/a>/);
  return parts.map((part, index) => {
    if (index % 3 === 1) return null;
    return index % 3 === 2 && SiteStatus.hasServer ? (
      <a key={part} href={parts[index - 1]}>
        {part}
      </a>
    ) : (
      part
    );
  });
}

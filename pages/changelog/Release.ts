/** One entry of the release notes. List only changes that users can see. */
export interface Release {
  /** The date as displayed: "YYYY-MM-DD". */
  date: string;
  list?: Item[];
}

interface Item {
  /** Single words. Each is styled by the CSS class "label-" plus the word in lower case. */
  label: string[];
  /** HTML. */
  detail: string;
}

/** Returns a function that builds an item with this label from a title and a text. */
export const labelled =
  (label: string) =>
  (title: string, text: string): Item => ({ label: [label], detail: `<b>${title}</b><br>${text}` });

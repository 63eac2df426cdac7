/** Notes tell only what people find in the program. */
export interface Release {
  /** As it is shown: "YYYY-MM-DD". */
  date: string;
  list?: Item[];
}

interface Item {
  /** Single words; each has its look as "label-" and the word. */
  label: string[];
  /** Markup. */
  detail: string;
}

/** Makes items with one label out of a title and a text. */
export const labelled =
  (label: string) =>
  (title: string, text: string): Item => ({ label: [label], detail: `<b>${title}</b><br>${text}` });

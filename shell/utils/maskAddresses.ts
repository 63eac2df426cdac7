/** The length of the scheme is bounded so that a long text without any address is read in one pass. */
const withQuery = /\b((?:mailto:|[a-z][a-z\d+.-]{0,30}:\/\/)[^\s"<>?#]*)([?#][^\s"<>]*)/gi;
const part = /([?&#])([^=&#]*)(=?)[^&#]*/g;

/** Hides the values in the query and fragment of each address in a text: tokens and one-time codes travel there. */
export function maskAddresses(text: string): string {
  return text.replace(withQuery, (_, place: string, rest: string) => {
    const masked = rest.replace(part, (whole, mark: string, name: string, equals: string) => {
      if (whole === mark) return mark;
      return equals ? `${mark}${name}=***` : `${mark}***`;
    });
    return place + masked;
  });
}

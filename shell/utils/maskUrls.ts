// The scheme's length is bounded so that a long string without a URL is scanned in linear time.
const withCredentials = /\b([a-z][a-z\d+.-]{0,30}:\/\/)[^\s"<>/?#]*@/gi;
const withQuery = /\b((?:mailto:|[a-z][a-z\d+.-]{0,30}:\/\/)[^\s"<>?#]*)([?#][^\s"<>]*)/gi;
const parameter = /([?&#])([^=&#]*)(=?)[^&#]*/g;

/** Masks the secrets in every URL of a string: user name and password, and the values in query and fragment. */
export function maskUrls(text: string): string {
  return text.replace(withCredentials, '$1***@').replace(withQuery, (_, base: string, rest: string) => {
    const masked = rest.replace(parameter, (whole, separator: string, name: string, equals: string) => {
      if (whole === separator) return separator;
      return equals ? `${separator}${name}=***` : `${separator}***`;
    });
    return base + masked;
  });
}

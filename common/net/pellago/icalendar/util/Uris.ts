import { CompatibilityHints } from './CompatibilityHints.ts';

/** URIs are kept as plain strings. Under `KEY_NOTES_COMPATIBILITY`, angle brackets are removed from "cid:" URIs. */
export class Uris {
  private constructor() {}

  static encode(text: string): string {
    const bracketed =
      /^cid:/i.test(text) && CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_NOTES_COMPATIBILITY);
    return bracketed ? text.replace(/[<>]/g, '') : text;
  }

  static create(text: string): string {
    return Uris.encode(text);
  }

  static decode(text: string): string {
    return text;
  }
}

import { CompatibilityHints } from './CompatibilityHints.ts';

/** Addresses stay plain text here. Some clients put angle brackets around a content id: they go when the hint is on. */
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

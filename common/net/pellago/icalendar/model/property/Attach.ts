/*
 * Holds an attachment in two fields, of which at most one is non-null: a URI, or inline data as
 * text or bytes. Assigning `value` picks the field by whether an ENCODING parameter is present at
 * that moment, so the parameters must be in place first; adding one later doesn't move the text.
 * Inline text turns into bytes when `getBinary` is called, and `get` turns bytes back into text.
 */
import { ParameterValidator } from '../../util/validators.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { ValidationException } from '../exceptions.ts';
import { Property } from '../Property.ts';
import { ICalValue } from '../parameter/ICalValue.ts';
import { Encoding } from '../parameter/parameters.ts';
import { NamedProperty, type PropertyArgs, parametersOf, valueOf } from './kinds.ts';

/**
 * An attachment: a URI or, with an ENCODING parameter, inline data. The bytes are the Base64 text itself; encoding and
 * decoding are up to the caller.
 */
export class Attach extends NamedProperty {
  private uri: string | null = null;
  /** A string is converted to bytes on first use. */
  private binary: Uint8Array | string | null = null;

  constructor(...args: PropertyArgs<Uint8Array | string | null>) {
    super(Property.ATTACH, parametersOf(args), new.target);
    const content = valueOf(args);
    if (content instanceof Uint8Array) this.setBinary(content);
    else if (content !== undefined) this.value = content;
    // Bytes without a parameter list get the two parameters that `validate` looks for. A list from
    // the caller is left as it is.
    if (content instanceof Uint8Array && args.length === 1) {
      this.parameters.add(Encoding.BASE64);
      this.parameters.add(ICalValue.BINARY);
    }
  }

  getUri(): string | null {
    return this.uri;
  }

  setUri(uri: string | null): void {
    this.uri = uri;
    this.binary = null;
  }

  getBinary(): Uint8Array | null {
    // The bytes replace the text, so the next call returns the same array. The text TWFu gives the
    // four bytes 84, 87, 70 and 117, not the three that it encodes.
    if (typeof this.binary === 'string') this.binary = toBytes(this.binary);
    return this.binary;
  }

  setBinary(binary: Uint8Array | null): void {
    this.binary = binary;
    this.uri = null;
  }

  /** The URI, or the inline data as a string. */
  get(): string | null {
    return this.uri ?? (this.binary instanceof Uint8Array ? toText(this.binary) : this.binary);
  }

  get value(): string | null {
    return this.get();
  }

  set value(text: string | null) {
    const isFile = this.getParameter(AbstractParameter.ENCODING) !== null;
    this.uri = isFile ? null : text;
    this.binary = isFile ? text : null;
  }

  override validate(): void {
    this.assertOneOrLess(AbstractParameter.FMTTYPE);
    if (!this.getParameter(AbstractParameter.VALUE)?.equals(ICalValue.BINARY)) return;
    ParameterValidator.instance.assertOne(AbstractParameter.ENCODING, this.parameters);
    if (this.getParameter(AbstractParameter.ENCODING)?.equals(Encoding.BASE64)) return;
    throw new ValidationException(
      'If the value type parameter is [BINARY], the inlineencoding parameter MUST be specified with the value [BASE64]',
    );
  }
}

/** Encodes as UTF-8. TextEncoder isn't available to the library. */
function toBytes(text: string): Uint8Array {
  // `encodeURIComponent` throws on a lone surrogate, hence `toWellFormed`. An é becomes %C3%A9,
  // then two characters with the codes 195 and 169, then two bytes.
  const bytes = encodeURIComponent(text.toWellFormed()).replace(/%(..)/g, (_, byte: string) =>
    String.fromCharCode(Number.parseInt(byte, 16)),
  );
  return Uint8Array.from(bytes, (byte) => byte.charCodeAt(0));
}

/**
 * Throws a `URIError` if the bytes aren't valid UTF-8. The padding is needed because byte 10 must
 * become %0a, not %a.
 */
function toText(bytes: Uint8Array): string {
  return decodeURIComponent(Array.from(bytes, (byte) => `%${byte.toString(16).padStart(2, '0')}`).join(''));
}

import { ParameterValidator } from '../../util/validators.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { ValidationException } from '../exceptions.ts';
import { Property } from '../Property.ts';
import { ICalValue } from '../parameter/ICalValue.ts';
import { Encoding } from '../parameter/parameters.ts';
import { type Given, NamedProperty, parametersOf, valueOf } from './kinds.ts';

/**
 * A file that goes with a component: its address or, with an ENCODING parameter, the file itself. Its bytes are those of
 * the calendar's text, still in Base64: whoever gives or takes them codes them.
 */
export class Attach extends NamedProperty {
  private uri: string | null = null;
  /** Made into bytes when somebody asks for them. */
  private binary: Uint8Array | string | null = null;

  constructor(...given: Given<Uint8Array | string | null>) {
    super(Property.ATTACH, parametersOf(given), new.target);
    const content = valueOf(given);
    if (content instanceof Uint8Array) this.setBinary(content);
    else if (content !== undefined) this.value = content;
    if (content instanceof Uint8Array && given.length === 1) {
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
    if (typeof this.binary === 'string') this.binary = toBytes(this.binary);
    return this.binary;
  }

  setBinary(binary: Uint8Array | null): void {
    this.binary = binary;
    this.uri = null;
  }

  /** The address, or the bytes as text. */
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

/** In UTF-8. */
function toBytes(text: string): Uint8Array {
  const bytes = encodeURIComponent(text.toWellFormed()).replace(/%(..)/g, (_, byte: string) =>
    String.fromCharCode(Number.parseInt(byte, 16)),
  );
  return Uint8Array.from(bytes, (byte) => byte.charCodeAt(0));
}

function toText(bytes: Uint8Array): string {
  return decodeURIComponent(Array.from(bytes, (byte) => `%${byte.toString(16).padStart(2, '0')}`).join(''));
}

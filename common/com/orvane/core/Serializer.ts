/**
 * Writes a value as one primitive of a stored text and reads it back; the text's own format is the coder's business.
 * @internal
 */
export interface Serializer<T> {
  readonly serialName: string;
  serialize(encoder: Encoder, value: T): void;
  deserialize(decoder: Decoder): T;
}

export interface Encoder {
  encodeString(text: string): void;
  encodeEnum(names: readonly string[], ordinal: number): void;
}

export interface Decoder {
  decodeString(): string;
  /** The place of the name that was read. */
  decodeEnum(names: readonly string[]): number;
}

/**
 * Converts a value to and from a single primitive. The encoder and decoder determine the storage format.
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
  /** Decodes a name and returns its index in `names`. */
  decodeEnum(names: readonly string[]): number;
}

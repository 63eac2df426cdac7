import { IllegalArgumentException } from '#core/index.ts';
import type { Serializer } from '#core/Serializer.ts';

/** What stands for a value in JSON: `JSON.stringify({ error: toJson(ErrorType.serializer(), error) })`. */
export function toJson<T>(serializer: Serializer<T>, value: T): string {
  let written = '';
  serializer.serialize(
    {
      encodeString(text) {
        written = text;
      },
      encodeEnum(names, ordinal) {
        written = names[ordinal];
      },
    },
    value,
  );
  return written;
}

/** The value of what `JSON.parse` found in its place; fails on anything that `toJson` never writes. */
export function fromJson<T>(serializer: Serializer<T>, json: unknown): T {
  const refuse = (): never => {
    throw new IllegalArgumentException(`${serializer.serialName} has no value ${JSON.stringify(json)}`);
  };
  const decodeString = () => (typeof json === 'string' ? json : refuse());
  return serializer.deserialize({
    decodeString,
    decodeEnum(names) {
      const ordinal = names.indexOf(decodeString());
      return ordinal < 0 ? refuse() : ordinal;
    },
  });
}

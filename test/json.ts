import { IllegalArgumentException } from '#core/index.ts';
import type { Serializer } from '#core/Serializer.ts';

/** Serializes a value for use in JSON: `JSON.stringify({ error: toJson(ErrorType.serializer(), error) })`. */
export function toJson<T>(serializer: Serializer<T>, value: T): string {
  let encoded = '';
  serializer.serialize(
    {
      encodeString(text) {
        encoded = text;
      },
      encodeEnum(names, ordinal) {
        encoded = names[ordinal];
      },
    },
    value,
  );
  return encoded;
}

/** Deserializes a value from `JSON.parse`. Throws if it isn't a string, or isn't a known name of an enum. */
export function fromJson<T>(serializer: Serializer<T>, json: unknown): T {
  const reject = (): never => {
    throw new IllegalArgumentException(`${serializer.serialName} has no value ${JSON.stringify(json)}`);
  };
  const decodeString = () => (typeof json === 'string' ? json : reject());
  return serializer.deserialize({
    decodeString,
    decodeEnum(names) {
      const ordinal = names.indexOf(decodeString());
      return ordinal < 0 ? reject() : ordinal;
    },
  });
}

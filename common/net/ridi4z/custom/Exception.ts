import { GeneralException } from '#core/errors.ts';

/** Creates a parse error whose message includes the index at which parsing failed. */
export function Exception(message: string, errorIndex: number): GeneralException {
  return new GeneralException(`${message} (errorIndex: ${errorIndex})`);
}

import { GeneralException } from '#core/errors.ts';

/** The failure to read a text, with the place where reading stopped. */
export function Exception(message: string, errorIndex: number): GeneralException {
  return new GeneralException(`${message} (errorIndex: ${errorIndex})`);
}

/*
 * Splits a request status at its semicolons into three nullable parts and joins them again. The
 * constructor and the `value` setter both end in `setParts`, which replaces all three together, so
 * nothing is left over from an earlier value.
 */
import { AbstractParameter } from '../AbstractParameter.ts';
import type { ParameterList } from '../ParameterList.ts';
import { Property } from '../Property.ts';
import { splitEscaped } from '../TextList.ts';
import { NamedProperty, parametersOf, partsOf } from './kinds.ts';

/** The outcome of a scheduling request: a code such as 2.0, a description and extra data. The parts stay escaped. */
export class RequestStatus extends NamedProperty {
  /**
   * These are the first level of a code: 2.0 falls under `SUCCESS`.
   */
  static readonly PRELIM_SUCCESS = '1';
  static readonly SUCCESS = '2';
  static readonly CLIENT_ERROR = '3';
  static readonly SCHEDULING_ERROR = '4';

  statusCode: string | null = null;
  description: string | null = null;
  exData: string | null = null;

  constructor();
  constructor(parameters: ParameterList, text: string | null);
  constructor(statusCode: string | null, description: string | null, exData: string | null);
  constructor(parameters: ParameterList, statusCode: string | null, description: string | null, exData: string | null);
  constructor(...args: readonly (ParameterList | string | null)[]) {
    super(Property.REQUEST_STATUS, parametersOf(args), new.target);
    const texts = partsOf(args);
    // A single text is the whole value and still has to be split; several are the parts
    // themselves.
    if (texts.length === 1) this.value = texts[0] ?? null;
    else this.setParts(texts);
  }

  get value(): string {
    const { statusCode, description, exData } = this;
    // A null part drops out with its semicolon, so 2.0 and Success without extra data give
    // 2.0;Success.
    const optional = [description, exData].map((text) => (text === null ? '' : `;${text}`));
    return (statusCode ?? '') + optional.join('');
  }

  set value(text: string | null) {
    // Empty pieces are dropped, so a null or empty text clears all three parts.
    this.setParts(splitEscaped(text ?? '', ';').filter((piece) => piece !== ''));
  }

  override validate(): void {
    this.assertOneOrLess(AbstractParameter.LANGUAGE);
  }

  /**
   * Parts that are missing become null, and pieces after the third are ignored.
   */
  private setParts([statusCode = null, description = null, exData = null]: readonly (string | null)[]): void {
    Object.assign(this, { statusCode, description, exData });
  }
}

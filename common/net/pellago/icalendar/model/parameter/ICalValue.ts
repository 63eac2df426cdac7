import { Strings } from '../../util/Strings.ts';
import { AbstractParameter } from '../AbstractParameter.ts';

/** Says of which kind the value of a property is. */
export class ICalValue extends AbstractParameter {
  static readonly BINARY = new ICalValue('BINARY');
  static readonly BOOLEAN = new ICalValue('BOOLEAN');
  static readonly CAL_ADDRESS = new ICalValue('CAL-ADDRESS');
  static readonly DATE = new ICalValue('DATE');
  static readonly DATE_TIME = new ICalValue('DATE-TIME');
  static readonly DURATION = new ICalValue('DURATION');
  static readonly FLOAT = new ICalValue('FLOAT');
  static readonly INTEGER = new ICalValue('INTEGER');
  static readonly PERIOD = new ICalValue('PERIOD');
  static readonly RECUR = new ICalValue('RECUR');
  static readonly TEXT = new ICalValue('TEXT');
  static readonly TIME = new ICalValue('TIME');
  static readonly URI = new ICalValue('URI');
  static readonly UTC_OFFSET = new ICalValue('UTC-OFFSET');

  readonly value: string;

  constructor(value: string) {
    super(AbstractParameter.VALUE);
    this.value = Strings.unquote(value);
  }

  override copy(): ICalValue {
    return this;
  }
}

import { NullPointerException } from '#core/errors.ts';
import { AbstractIcalObject } from './AbstractIcalObject.ts';
import { type DateValue, hasTime } from './DateValue.ts';
import { IcalValueType } from './IcalValueType.ts';
import { RRuleSchema } from './RRuleSchema.ts';

/** The dates of an RDATE or EXDATE line. Date-times are in UTC. */
export class RDateList extends AbstractIcalObject {
  private tzid: string;
  private datesUtc: readonly DateValue[] = [];
  private valueType: IcalValueType | null = null;

  /** Creates an empty RDATE list. */
  constructor(tzid: string);
  /** Parses a content line. Times without "Z" are local times in `tzid`. */
  constructor(icalString: string, tzid: string);
  constructor(first: string, tzid?: string) {
    super();
    this.tzid = tzid ?? first;
    if (tzid === undefined) this.setName('RDATE');
    else this.parse(first, RRuleSchema.instance());
  }

  getTzid(): string {
    return this.tzid;
  }

  setTzid(tzid: string): void {
    this.tzid = tzid;
  }

  getDatesUtc(): DateValue[] {
    return [...this.datesUtc];
  }

  /** Also sets the value type, from the first date. */
  setDatesUtc(datesUtc: readonly DateValue[]): void {
    this.datesUtc = datesUtc;
    const [first] = datesUtc;
    if (first) this.valueType = hasTime(first) ? IcalValueType.DATE_TIME : IcalValueType.DATE;
  }

  getValueType(): IcalValueType {
    if (!this.valueType) throw new NullPointerException('A list without dates has no value type.');
    return this.valueType;
  }

  setValueType(valueType: IcalValueType): void {
    this.valueType = valueType;
  }

  toIcal(): string {
    const dates = this.datesUtc.map((date) => (hasTime(date) ? `${date}Z` : `${date}`));
    const head = `${this.getName().toUpperCase()};TZID="${this.tzid}";VALUE=${this.getValueType().toIcal()}`;
    return `${head}${this.writeExtParams()}:${dates}`;
  }
}

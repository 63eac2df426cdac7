export * from './DateValue.ts';
export * from './Frequency.ts';
export * from './IcalValueType.ts';
export * from './PeriodValue.ts';
export * from './Weekday.ts';
export * from './WeekdayNum.ts';

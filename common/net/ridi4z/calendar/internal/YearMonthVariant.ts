import { CalendarVariant } from '../../engine/CalendarVariant.ts';
import { dayMembers, yearMonthMembers } from './dateMembers.ts';

abstract class VariantDate<T extends VariantDate<T>> extends dayMembers(CalendarVariant)<T> {}

/** The counterpart of `YearMonthDate` for a calendar with variants. */
export abstract class YearMonthVariant<T extends YearMonthVariant<T>> extends yearMonthMembers(VariantDate)<T> {}

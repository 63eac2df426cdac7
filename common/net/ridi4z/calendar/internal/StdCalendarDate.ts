import { Calendrical } from '../../engine/Calendrical.ts';
import { dayMembers } from './dateMembers.ts';

/** The base class of non-ISO dates in calendars without variants. */
export abstract class StdCalendarDate<T extends StdCalendarDate<T>> extends dayMembers(Calendrical)<T> {}

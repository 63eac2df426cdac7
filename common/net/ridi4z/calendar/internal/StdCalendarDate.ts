import { Calendrical } from '../../engine/Calendrical.ts';
import { dayMembers } from './dateMembers.ts';

/** The base of the dates of every calendar without variants, apart from the ISO one. */
export abstract class StdCalendarDate<T extends StdCalendarDate<T>> extends dayMembers(Calendrical)<T> {}

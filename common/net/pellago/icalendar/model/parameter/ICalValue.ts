import { AbstractParameter } from '../AbstractParameter.ts';
import { text } from './kinds.ts';

/** The VALUE parameter, which gives the data type of a property's value. */
export class ICalValue extends text(AbstractParameter.VALUE, {
  BINARY: 'BINARY',
  BOOLEAN: 'BOOLEAN',
  CAL_ADDRESS: 'CAL-ADDRESS',
  DATE: 'DATE',
  DATE_TIME: 'DATE-TIME',
  DURATION: 'DURATION',
  FLOAT: 'FLOAT',
  INTEGER: 'INTEGER',
  PERIOD: 'PERIOD',
  RECUR: 'RECUR',
  TEXT: 'TEXT',
  TIME: 'TIME',
  URI: 'URI',
  UTC_OFFSET: 'UTC-OFFSET',
}) {}

import { Enumeration } from '#core/Enumeration.ts';

/** Whether a name stands within a date or alone: some languages tell the two apart. */
export class OutputContext extends Enumeration {
  static readonly typeName = 'net.ridi4z.format.OutputContext';
  static readonly FORMAT = new OutputContext('FORMAT', 0);
  static readonly STANDALONE = new OutputContext('STANDALONE', 1);
}

import { Enumeration } from '#core/Enumeration.ts';

/** Whether a name is part of a formatted date or stands alone. Some languages use different forms for the two. */
export class OutputContext extends Enumeration {
  static readonly typeName = 'net.ridi4z.format.OutputContext';
  static readonly FORMAT = new OutputContext('FORMAT', 0);
  static readonly STANDALONE = new OutputContext('STANDALONE', 1);
}

import { IcalParseUtil } from './IcalParseUtil.ts';
import type { IcalSchema } from './IcalSchema.ts';

/** An object that can be serialized as one iCalendar content line. */
export interface IcalObject {
  toIcal(): string;
}

const CONTENT_LINE = /^((?:[^:;"]|"[^"]*")+)(;(?:[^:"]|"[^"]*")+)?:(.*)$/u;
const PARAM = /^;([^=]+)=(?:"([^"]*)"|([^";:]*))/u;

/** Base class for content lines. It holds the name and extension parameters; subclasses hold the parsed value. */
export abstract class AbstractIcalObject implements IcalObject {
  private name = '';
  private readonly extParams = new Map<string, string>();

  abstract toIcal(): string;

  getName(): string {
    return this.name;
  }

  setName(name: string): void {
    this.name = name;
  }

  getExtParams(): Map<string, string> {
    return this.extParams;
  }

  hasExtParams(): boolean {
    return this.extParams.size > 0;
  }

  /** Splits the line into name, parameters and value, and passes them to the schema. */
  parse(icalString: string, schema: IcalSchema): void {
    const [line, name = '', parameters = '', content = ''] =
      CONTENT_LINE.exec(IcalParseUtil.unfoldIcal(icalString)) ?? [];
    if (line === undefined) schema.badContent(icalString);
    this.name = name.toUpperCase();
    const params = new Map<string, string>();
    for (let rest = parameters; rest !== ''; ) {
      const [match, key = '', quoted, plain = ''] = PARAM.exec(rest) ?? [];
      if (match === undefined) schema.badPart(rest);
      const param = key.toUpperCase();
      if (params.has(param)) schema.dupePart(param);
      params.set(param, quoted ?? plain);
      rest = rest.slice(match.length);
    }
    schema.applyObjectSchema(this.name, params, content, this);
  }

  /** Serializes the extension parameters as ";NAME=value" pairs. */
  protected writeExtParams(): string {
    let text = '';
    for (const [name, value] of this.extParams) text += `;${name}=${/[:;]/.test(value) ? `"${value}"` : value}`;
    return text;
  }
}

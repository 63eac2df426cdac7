import { IcalParseUtil } from './IcalParseUtil.ts';
import type { IcalSchema } from './IcalSchema.ts';

/** What can be written as one content line. */
export interface IcalObject {
  toIcal(): string;
}

const CONTENT_LINE = /^((?:[^:;"]|"[^"]*")+)(;(?:[^:"]|"[^"]*")+)?:(.*)$/u;
const PARAM = /^;([^=]+)=(?:"([^"]*)"|([^";:]*))/u;

/** A content line: a name, parameters and, in the subclasses, what its value says. */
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

  /** Takes the line apart and leaves its parameters and value to the rules of the schema. */
  parse(icalString: string, schema: IcalSchema): void {
    const [line, name = '', parameters = '', content = ''] =
      CONTENT_LINE.exec(IcalParseUtil.unfoldIcal(icalString)) ?? [];
    if (line === undefined) schema.badContent(icalString);
    this.name = name.toUpperCase();
    const params = new Map<string, string>();
    for (let rest = parameters; rest !== ''; ) {
      const [found, key = '', quoted, plain = ''] = PARAM.exec(rest) ?? [];
      if (found === undefined) schema.badPart(rest);
      const param = key.toUpperCase();
      if (params.has(param)) schema.dupePart(param);
      params.set(param, quoted ?? plain);
      rest = rest.slice(found.length);
    }
    schema.applyObjectSchema(this.name, params, content, this);
  }

  /** The extension parameters as they follow the name of the line. */
  protected writeExtParams(): string {
    let text = '';
    for (const [name, value] of this.extParams) text += `;${name}=${/[:;]/.test(value) ? `"${value}"` : value}`;
    return text;
  }
}

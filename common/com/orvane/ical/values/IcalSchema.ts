/*
 * Dispatches the pieces of a content line to rules looked up by name, with one map for each kind
 * of rule. `AbstractIcalObject.parse` enters through `applyObjectSchema`. A rule receives the
 * schema as its first argument, so it can apply further rules or report an error, and `withRule`
 * keeps the shared stack in step with that nesting.
 */
import { GeneralException, NullPointerException } from '#core/errors.ts';
import type { AbstractIcalObject } from './AbstractIcalObject.ts';

type Params = ReadonlyMap<string, string>;
export type ParamRule = (schema: IcalSchema, name: string, value: string, out: AbstractIcalObject) => void;
export type ContentRule = (schema: IcalSchema, content: string, out: AbstractIcalObject) => void;
export type ObjectRule = (schema: IcalSchema, params: Params, content: string, out: AbstractIcalObject) => void;
export type XformRule = (schema: IcalSchema, content: string) => unknown;

/** A set of named grammar rules for parsing a content line. Error messages include the stack of active rules. */
export class IcalSchema {
  private readonly ruleStack: string[] = [];

  constructor(
    private readonly paramRules: ReadonlyMap<string, ParamRule>,
    private readonly contentRules: ReadonlyMap<string, ContentRule>,
    private readonly objectRules: ReadonlyMap<string, ObjectRule>,
    private readonly xformRules: ReadonlyMap<string, XformRule>,
  ) {}

  applyParamsSchema(rule: string, params: Params, out: AbstractIcalObject): void {
    for (const [name, value] of params) this.applyParamSchema(rule, name, value, out);
  }

  /** Extension (X-) parameters are stored unchanged, without applying a rule. */
  applyParamSchema(rule: string, name: string, value: string, out: AbstractIcalObject): void {
    // The pattern matches upper case only, which works for parsed lines because
    // `AbstractIcalObject.parse` upper-cases parameter names first.
    if (/^X-[A-Z0-9-]+$/.test(name)) out.getExtParams().set(name, value);
    else this.withRule(rule, () => findRule(this.paramRules, rule)(this, name, value, out));
  }

  applyContentSchema(rule: string, content: string, out: AbstractIcalObject): void {
    this.withContentRule(rule, content, () => findRule(this.contentRules, rule)(this, content, out));
  }

  applyObjectSchema(rule: string, params: Params, content: string, out: AbstractIcalObject): void {
    // Errors from object rules pass through unchanged, while content and xform rules have theirs
    // wrapped.
    this.withRule(rule, () => findRule(this.objectRules, rule)(this, params, content, out));
  }

  applyXformSchema(rule: string, content: string): unknown {
    return this.withContentRule(rule, content, () => findRule(this.xformRules, rule)(this, content));
  }

  badParam(name: string, value: string): never {
    this.fail(`parameter ${name} has bad value [[${value}]]`);
  }

  badPart(part: string, detail?: string | null): never {
    this.fail(`cannot parse [[${part}]]`, detail ? ` : ${detail}` : '');
  }

  dupePart(part: string): never {
    this.fail(`duplicate part [[${part}]]`);
  }

  missingPart(partName: string, content: string): never {
    this.fail(`missing part ${partName} from [[${content}]]`);
  }

  badContent(content: string, cause?: unknown): never {
    this.fail(`cannot parse content line [[${content}]]`, '', cause);
  }

  private fail(problem: string, detail = '', cause?: unknown): never {
    // The message is built before `withRule` unwinds the stack, so it lists the active rules from
    // outermost to innermost.
    throw new GeneralException(`ParseException ${problem} in [${this.ruleStack.join(', ')}]${detail}`, { cause });
  }

  private withRule<T>(rule: string, run: () => T): T {
    this.ruleStack.push(rule);
    try {
      return run();
    } finally {
      // Pops after a failure too; otherwise the next parse with this schema would report stale
      // rules.
      this.ruleStack.pop();
    }
  }

  /** Runs a rule, and wraps any error in one that quotes the content being parsed. */
  private withContentRule<T>(rule: string, content: string, run: () => T): T {
    // The catch sits inside `withRule` so that the failing rule is still on the stack when
    // `badContent` reads it. With nested content rules each level wraps again, and the inner error
    // becomes the cause.
    return this.withRule(rule, () => {
      try {
        return run();
      } catch (cause) {
        return this.badContent(content, cause);
      }
    });
  }
}

function findRule<T>(rules: ReadonlyMap<string, T>, name: string): T {
  const rule = rules.get(name);
  // Callers look rules up while the name is already on the stack, so for a content or xform rule
  // this error becomes the cause of a `badContent` error.
  if (!rule) throw new NullPointerException(`No rule reads ${name}.`);
  return rule;
}

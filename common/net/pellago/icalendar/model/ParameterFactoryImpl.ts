/*
 * Maps parameter names to the factories that build them and hands each creation request to the
 * match. The built-in table is loaded while a factory is being constructed, and one shared
 * instance is built on demand. A host that needs further names constructs a registry of its own
 * and registers them there before creating parameters.
 */
import { once } from '#core/once.ts';
import { AbstractContentFactory } from './AbstractContentFactory.ts';
import { AbstractParameter, type ParameterFactory } from './AbstractParameter.ts';
import { ICalValue } from './parameter/ICalValue.ts';
import * as parameters from './parameter/parameters.ts';

/** Creates parameters by case-sensitive name. An unknown name gives an `XParameter`. */
export class ParameterFactoryImpl extends AbstractContentFactory<ParameterFactory> implements ParameterFactory {
  constructor() {
    super();
    for (const [name, factory] of factories()) this.registerDefaultFactory(name, factory);
  }

  static get instance(): ParameterFactoryImpl {
    return instance();
  }

  /**
   * The name is passed on with the value, so the fallback still learns what an unknown parameter
   * is called.
   */
  createParameter(name: string, value: string): AbstractParameter {
    return (this.getFactory(name) ?? parameters.XParameter).createParameter(name, value);
  }
}

/** A factory in which the host can register more names. Built-in names can't be overridden. */
export class ParameterFactoryRegistry extends ParameterFactoryImpl {
  /**
   * The inherited static `instance` returns a plain `ParameterFactoryImpl`, which has no
   * `register`, so a registry has to be constructed with `new`.
   */
  register(name: string, factory: ParameterFactory): void {
    this.registerExtendedFactory(name, factory);
  }
}

/**
 * The constructor calls `factories`, a constant declared below, so building the instance right
 * here would throw a ReferenceError while the module loads.
 */
const instance = once(() => new ParameterFactoryImpl());

const factories = (): readonly (readonly [string, ParameterFactory])[] => [
  [AbstractParameter.ABBREV, parameters.Abbrev],
  [AbstractParameter.ALTREP, parameters.AltRep],
  [AbstractParameter.CN, parameters.Cn],
  [AbstractParameter.CUTYPE, parameters.CuType],
  [AbstractParameter.DELEGATED_FROM, parameters.DelegatedFrom],
  [AbstractParameter.DELEGATED_TO, parameters.DelegatedTo],
  [AbstractParameter.DIR, parameters.Dir],
  [AbstractParameter.ENCODING, parameters.Encoding],
  [AbstractParameter.FMTTYPE, parameters.FmtType],
  [AbstractParameter.FBTYPE, parameters.FbType],
  [AbstractParameter.LANGUAGE, parameters.ICalLanguage],
  [AbstractParameter.MEMBER, parameters.ICalMember],
  [AbstractParameter.PARTSTAT, parameters.PartStat],
  [AbstractParameter.RANGE, parameters.ICalRange],
  [AbstractParameter.RELATED, parameters.Related],
  [AbstractParameter.RELTYPE, parameters.RelType],
  [AbstractParameter.ROLE, parameters.ICalRole],
  [AbstractParameter.RSVP, parameters.Rsvp],
  [AbstractParameter.SCHEDULE_AGENT, parameters.ScheduleAgent],
  [AbstractParameter.SCHEDULE_STATUS, parameters.ScheduleStatus],
  [AbstractParameter.SENT_BY, parameters.SentBy],
  [AbstractParameter.TYPE, parameters.Type],
  [AbstractParameter.TZID, parameters.TzId],
  [AbstractParameter.VALUE, ICalValue],
  [AbstractParameter.VVENUE, parameters.Vvenue],
];

/*
 * Each constant pairs a locale data code with a `Numerals` object that does the actual work.
 * Formatting runs through `toNumeral` and parsing through `toInteger`, and both delegate to that
 * object, so the accepted range depends on the system: the decimal ones format 0, while Roman,
 * Japanese and Ethiopic reject it.
 */
import { Enumeration } from '#core/Enumeration.ts';
import { ethiopicNumerals } from './internal/ethiopicNumerals.ts';
import { japaneseNumerals } from './internal/japaneseNumerals.ts';
import type { Numerals } from './internal/Numerals.ts';
import { decimalNumerals, dozenalNumerals } from './internal/placeValueNumerals.ts';
import { romanNumerals } from './internal/romanNumerals.ts';
import { Leniency } from './Leniency.ts';

/** A numeral system for integers: `NumberSystem.ROMAN.toNumeral(14)` returns "XIV". */
export class NumberSystem extends Enumeration {
  static readonly typeName = 'net.ridi4z.format.NumberSystem';
  /**
   * A decimal system needs only its script's zero, because the other nine digits are found by a
   * fixed character code offset from it.
   */
  static readonly ARABIC = new NumberSystem('ARABIC', 0, 'latn', decimalNumerals('0'));
  static readonly ARABIC_INDIC = new NumberSystem('ARABIC_INDIC', 1, 'arab', decimalNumerals('\u0660'));
  static readonly ARABIC_INDIC_EXT = new NumberSystem('ARABIC_INDIC_EXT', 2, 'arabext', decimalNumerals('\u06f0'));
  static readonly BENGALI = new NumberSystem('BENGALI', 3, 'beng', decimalNumerals('\u09e6'));
  static readonly DEVANAGARI = new NumberSystem('DEVANAGARI', 4, 'deva', decimalNumerals('\u0966'));
  static readonly DOZENAL = new NumberSystem('DOZENAL', 5, 'dozenal', dozenalNumerals);
  static readonly ETHIOPIC = new NumberSystem('ETHIOPIC', 6, 'ethiopic', ethiopicNumerals);
  static readonly GUJARATI = new NumberSystem('GUJARATI', 7, 'gujr', decimalNumerals('\u0ae6'));
  static readonly JAPANESE = new NumberSystem('JAPANESE', 8, 'jpan', japaneseNumerals);
  static readonly KHMER = new NumberSystem('KHMER', 9, 'khmr', decimalNumerals('\u17e0'));
  static readonly MYANMAR = new NumberSystem('MYANMAR', 10, 'mymr', decimalNumerals('\u1040'));
  static readonly ORYA = new NumberSystem('ORYA', 11, 'orya', decimalNumerals('\u0b66'));
  static readonly ROMAN = new NumberSystem('ROMAN', 12, 'roman', romanNumerals);
  static readonly TELUGU = new NumberSystem('TELUGU', 13, 'telu', decimalNumerals('\u0c66'));
  static readonly THAI = new NumberSystem('THAI', 14, 'thai', decimalNumerals('\u0e50'));

  private constructor(
    name: string,
    ordinal: number,
    /** The name of the system in locale data. */
    readonly code: string,
    private readonly numerals: Numerals,
  ) {
    super(name, ordinal);
  }

  /** Returns all characters used in numerals. For a decimal system these are the digits 0 to 9, in order. */
  getDigits(): string {
    return this.numerals.digits;
  }

  /**
   * Counting characters is enough to tell the systems apart: the decimal ones have exactly 10,
   * while Roman has 7, dozenal and Japanese 12, and Ethiopic 20.
   */
  isDecimal(): boolean {
    return this.numerals.digits.length === 10;
  }

  /**
   * The length check also keeps out the empty string, which `includes` would report as found.
   * Upper-casing lets a lower-case "x" count as a Roman digit.
   */
  contains(digit: string): boolean {
    return digit.length === 1 && this.numerals.digits.includes(digit.toUpperCase());
  }

  toNumeral(number: number): string;
  /** Appends the numeral to the buffer and returns its length. */
  toNumeral(number: number, buffer: { append(text: string): unknown }): number;
  toNumeral(number: number, buffer?: { append(text: string): unknown }): string | number {
    // The numeral is built before the buffer is touched, so a number out of range throws without
    // appending anything.
    const numeral = this.numerals.format(number);
    if (!buffer) return numeral;
    buffer.append(numeral);
    return numeral.length;
  }

  /** Parses a numeral. The leniency only affects Roman numerals, for which `STRICT` enforces modern usage. */
  toInteger(numeral: string, leniency = Leniency.SMART): number {
    // Only `STRICT` is passed on as true, so `SMART` and `LAX` parse alike.
    return this.numerals.parse(numeral, leniency.isStrict);
  }
}

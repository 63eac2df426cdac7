/* The names of the Islamic variants that are read from a table. */

export const UMALQURA = 'islamic-umalqura';
export const DIYANET = 'islamic-diyanet';
export const ICU4J = 'islamic-icu4j';

/*
 * Stores the month lengths of three Hijri calendars as plain data: each table has one known day to
 * start from and one bit for each month after it. The start of a month is `firstDay` plus the
 * lengths of the months before it. All dates of a table therefore hang on that one number, and a
 * wrong bit moves each later month of the same table by a day. The tables are independent of one
 * another: they start in different years, and where they overlap they can give the same month
 * different lengths, as in month 4 of 1318.
 */
import { DIYANET, ICU4J, UMALQURA } from '../hijri/hijriVariants.ts';

/**
 * The fields depend on one another and have to change together. `longMonths` needs one group for
 * each year begun, so 2412 months take 201 groups and 1517 months take 127. To add an earlier
 * year, put its group first, lower `minYear` by 1, lower `firstDay` by that year's length and
 * raise `monthCount` by 12. Adding months at the end changes only `longMonths` and `monthCount`.
 * The first day after a table is `firstDay` + 29 * `monthCount` + the number of set bits among the
 * counted months.
 */
export interface HijriTable {
  /**
   * The three tables take this from the constants of `hijriVariants.ts`, so code that uses the
   * same constants cannot differ in spelling. Each table has a different variant, which is
   * therefore enough to tell them apart. A second table for the same variant would end that, and
   * `version` would be needed as well.
   */
  readonly variant: string;
  /**
   * Text to compare for equality, not for order: the tables use two formats, `1.0-201506` and
   * `55.1`, which have no common sequence. It also has to stay a string, because `parseFloat`
   * stops at the hyphen and would give 1 for both `1.0-201506` and `1.0-201509`.
   */
  readonly version: string;
  /**
   * The Hijri year of the first hex group. The group of year y has the index y - `minYear`,
   * counted from 0 and on across the line breaks. In the first table, 1302 has the index 2 and the
   * group ec9, in binary 1110 1100 1001: months 1, 2, 3, 5, 6, 9 and 12 have 30 days and the
   * others 29. Seven long months make a year of 12 * 29 + 7 = 355 days.
   */
  readonly minYear: number;
  /** The first day of `minYear`, as days since 1972-01-01. */
  readonly firstDay: number;
  /** The table can end within a year. */
  readonly monthCount: number;
  /** Three hex digits a year, 25 years a line. The highest bit is month 1; a set bit means 30 days, a clear one 29. */
  readonly longMonths: string;
}

/**
 * In the first table, 1300 is aaa, or 1010 1010 1010: month 1 has 30 days, so month 2 begins on
 * day -32556 + 30 = -32526, and 1301 begins 354 days after 1300, on day -32202. In the second
 * table, only the first five bits of the last group, 600, count: 29, 30, 30, 29 and 29 days. Its
 * other seven bits are filler that would read as short months without `monthCount`. Each text
 * begins with a line break, so splitting it at whitespace without trimming gives an empty first
 * item.
 */
export const HIJRI_TABLES: readonly HijriTable[] = [
  // Umm al-Qura, 1300 to 1500. Read from the calendar islamic-umalqura of ICU 78.2. Exact: OpenJDK 17 has the same table.
  {
    variant: UMALQURA,
    version: '1.0-201506',
    minYear: 1300,
    firstDay: -32_556,
    monthCount: 2412,
    longMonths: `
      aaa d54 ec9 6d4 6ea 36c aad 555 6a9 792 ba9 5d4 ada 55c d2d 695 74a b54 b6a 5ad 4ae a4f 517 68b 6a5
      ad5 2d6 95b 49d a4d d26 d95 5ac 9b6 2ba a5b 52b a95 6ca ae9 2f4 976 2b6 956 aca ba4 bd2 5d9 2dc 96d
      54d aa5 b52 ba5 5b4 9b6 557 297 54b 6a3 752 b65 56a aab 52b c95 d4a da5 5ca ad6 957 4ab 94b aa5 b52
      b6a 575 276 8b7 45b 555 5a9 5b4 9da 4dd 26e 936 aaa d54 db2 5d5 2da 95b 4ab a55 b49 b64 b71 5b4 ab5
      a55 d25 e92 ec9 6d4 ae9 96b 4ab a93 d49 da4 db2 ab9 4ba a5b 52b a95 b2a b55 55c 4bd 23d 91d a95 b4a
      b5a 56d 2b6 93b 49b 655 6a9 754 b6a 56c aad 555 b29 b92 ba9 5d4 ada 55a aab 595 749 764 baa 5b5 2b6
      a56 e4d b25 b52 b6a 5ad 2ae 92f 497 64b 6a5 6ac ad6 55d 49d a4d d16 d95 5aa 5b5 2da 95b 4ad 595 6ca
      6e4 aea 4f5 2b6 956 aaa b54 bd2 5d9 2ea 96d 4ad a95 b4a ba5 5b2 9b5 4d6 a97 547 693 749 b55 56a a6b
      52b`,
  },
  // Diyanet, 1318 to month 5 of 1444. NOT the official table; replace it when the official almanac is at hand.
  // Exact are the years 1318 to 1343, which follow islamic-civil, the five months of 1444, the month lengths of 1418, the
  // first days of 1345 and of Ramadan 1443, and the lengths of 1430 and 1443. All other months are computed from a rule
  // for the visibility of the crescent; from 1998 on, months 9, 10 and 12 follow unverified dates of public holidays.
  // A computed month can begin a day off, more often before 1978, when another rule was in force.
  {
    variant: DIYANET,
    version: '1.0-201509',
    minYear: 1318,
    firstDay: -26_177,
    monthCount: 1517,
    longMonths: `
      aaa aab aaa aaa aab aaa aaa aab aaa aab aaa aaa aab aaa aaa aab aaa aaa aab aaa aab aaa aaa aab aaa
      aaa aa6 b52 baa 5b5 1ba 53d 29d 54d 6aa 754 b5a 56d 46e a2e d16 e53 6a9 6d5 2da 95b 4ab a8b b45 b92
      baa 5b5 2d6 956 b2a e94 ec9 6e8 af4 575 4b6 a56 d2a d65 5b2 9b9 2bb 15b 4ab a55 aca b55 56a 96e 4ae
      a57 52b 695 74a b55 55a aad 52d a95 d49 da4 dd2 9d9 4da a6b 54b 6a5 6d2 ae9 375 176 4b6 a9b 54d 5ab
      2d4 ab9 55d 25d a2d c95 d52 d69 575 2b6 937 497 64a f25 752 b69 5ad 2ad 956 b26 d92 dc9 5d4 ada 55d
      2ad 600`,
  },
  // The astronomical calendar of ICU4J, 1 to 1600. Read from the calendar islamic of ICU 78.2; ICU 72.1 gives the same.
  // Very likely equal to ICU4J 55.1, but only the years 1 and 17 could be compared with that release.
  {
    variant: ICU4J,
    version: '55.1',
    minYear: 1,
    firstDay: -492_879,
    monthCount: 19200,
    longMonths: `
      4b6 a56 b4a d65 5b4 9ba 4bb 25d 52d a95 b4a b55 56c a6e 92e c97 64a ea5 752 b55 55a aab 54b aa5 d52
      ba9 5d4 ad9 55a aab 553 6a9 6d4 aea 375 176 936 a9a d55 5a9 5b5 2ba 95d 45d a2d ca5 d52 daa 5b5 2b6
      a57 517 68b 745 754 b6a 56d 4ad a55 b49 da2 dd1 5d4 ada 95d 4ad 655 6ca b68 b74 576 2b6 957 4ab 655
      6aa ad5 4da 95d 4ae a55 d2a d95 5aa ab5 556 a57 52b 695 749 ba5 5b2 ab5 556 a96 d4a da5 5d2 5ea 2ec
      96d 535 aa6 b52 b69 574 97a 8bb 25b 52b aa5 ad4 b5a 56d 2ae 92e d16 e4a ea5 6d4 ada 55b 4ab 64b b25
      b92 ba9 5b4 ab6 55a aaa d94 ec9 6e4 aea 56d 2ae 956 aaa d55 5aa 5b5 2ba 95b 49b a55 b2a b55 56a a6d
      4ae a56 d26 e93 749 755 56a a6b 52d a95 b49 ba4 bd2 5d9 2da a5b 54b 6a5 6d2 ae9 2f4 976 4b6 a57 52b
      5a5 5b4 aba 4dd 25d 92d c95 d4a da5 5ac ab6 956 c97 64b 725 752 b69 56c aad 555 aa5 d92 dc9 5d4 ada
      55d 2ad 555 aaa b54 b6a 575 2b6 937 49b 655 6aa ad5 2da 95d 4ad a4d d26 e92 eaa 6d5 4d6 a57 52b 693
      749 7a4 bb2 5b5 2b6 a56 d4a da4 dd2 5e9 2ec 96d 4ad a56 b4a b69 574 97a 4bb 25b 52b a95 b4a b55 56b
      26d 92e c96 d4a ea5 6d2 ad5 55a aab 54b b25 752 ba9 5b4 aba 55a aaa d53 6a9 6d4 aea 4ed 26e 936 aaa
      d55 5aa 5b5 2ba 93b 49b a4b b25 b52 d6a 5ad 4ae a56 d26 e92 f49 754 b6a 56d 4ad a95 b49 ba4 bd2 5d9
      2da 95b 4ab 695 6d2 ae9 2ec 976 4b6 a57 52b 695 6aa ad5 4db 25d 92b a95 d4a da5 5aa ab5 556 a97 54a
      ea5 752 769 36c ab5 555 aa5 d52 da9 5d4 9da 4dd 26d 52d aa5 b54 b6a 575 276 937 497 54b 6a5 ad4 ada
      95d 49d a4d d25 d92 ea9 6d4 ad6 95a cab 693 749 764 baa 5b5 2b6 956 aaa d94 dd2 5d9 2ec 95d 4ae a56
      aaa d55 56a 975 4ba a57 52b a95 b4a b55 56a a6d 52e a95 d4a ea4 ed2 6d5 35a aab 54b 6a5 752 ba8 bb4
      5b9 4da a5b 54b 6a5 6d4 aea 4ed 16e 8ae a96 d4a da9 5b4 aba 93b 45b a2b b15 b52 da9 5ac ab5 956 d26
      e8a ec5 752 aea 56d 2ad 555 aa9 b94 bb2 5d5 2ba 55d 2ad 555 6aa ad5 2ea 575 4ae a37 4ab 655 6aa ad5
      4da 95b 52b a8d d45 d94 daa 6b5 4d6 a56 d2a ea3 751 768 b72 575 4b6 a96 d4a da5 5d4 5da 2dc 95d 4ad
      a95 b4a b69 56c 976 8b7 457 52b 695 74a b59 55b 2ad 92d d15 d4a ea5 5d2 ad5 55a aab 54b 6a5 752 ba9
      574 ab6 556 aaa d54 da9 5d4 ada 4dd 26e 92e aaa d55 5aa 5b5 2b6 937 497 a4b b25 b54 d6a 96d 4ad a55
      d26 e92 ec9 6d4 aea 96b 4ad 695 b49 ba4 bb2 5b9 2ba 95b 4ab 595 6d2 ad9 2ec 96e 4ae a56 d2a d95 5aa
      ab6 4bb 25b 92b a95 b4a ba5 5aa ab5 556 a96 d4a ea5 6d2 6e9 36c aad 555 aa5 b52 ba9 5b4 9ba 4dd 25d
      54d aa9 ad4 b6a 56d 26e 92f 497 64b 6a9 6d4 ada 95b 4ab a4b d25 d92 da9 5d4 ad6 956 d2a e93 749 764
      b72 575 2b6 956 aaa d65 5b2 5d9 2dc 95d 4ad a55 b2a b55 56a 976 4b6 a57 52b 695 74a b55 56a a6d 52d
      a95 d49 da4 dd2 6d5 55a aab 54b 6a5 752 b69 374 9b6 4b6 a9b 54b 5a9 5d4 ada 4dd 25e 92e a96 d4a da9
      5b5 2b6 937 497 a4b b25 b52 b69 5ad 2ad a55 d25 e92 ec9 6d4 aea 56d 2ad 555 aa9 b64 bb2 5b5 2ba 95b
      4ab 555 6aa ad5 2ea 96d 4ae a4e d26 e95 6aa ab5 4da a5b 52b a93 b49 ba4 daa ab5 556 a96 d4a ea4 ed2
      6e9 2ec 96d 4b5 a96 b52 ba9 5b4 9ba 4bd 25d 52d a95 b52 b69 56d 26e 92f 497 64b 6a5 6d2 ad5 55b 2ab
      a4b b25 d92 da9 5d4 ad6 55a aab 553 6c9 764 aea 575 2b6 956 aaa d55 5aa 5d5 2da 95d 49d a4d aaa d55
      56a 975 4b6 a57 527 693 749 b54 b6a 96d 52d a95 d49 da2 dd2 5d5 2da 96b 52b 695 752 769 374 576 4ba
      a5b 52b 595 6b2 ada 4dd 25d 92e a96 d4a da5 5aa ab6 537 497 64b aa5 b52 ba9 5aa aad 555 aa6 d52 ea9
      5d4 aea 56c aad 555 aa9 b54 b6a 575 1ba 8bb 49b 54d 6aa ad4 ada 96d 4ae a2e d16 e52 ea9 6d5 2da 95b
      52b a8b b45 ba2 ba9 5b5 2b6 956 d2a ea4 ed1 6e8 aea 56d 2b6 a56 b2a b65 5b2 5ba 2ba 95d 4ad a55 b2a
      b55 56a a6d 4ae a57 52b 695 6ca ad5 55a aab 52b a95 d4a ba4 dd2 6d9 55a aab 54b 6a5 6d2 ae9 374 976
      4b6 a9a d53 5a9 5b4 ada 4dd 25d 92d a95 d52 daa 5ad 2b6 937 497 64b 725 752 b69 56d 2ad a55 d25 d92
      dc9 5d4 ada 55b 2ad 555 6ca 764 b72 575 2ba 95b 4ab 555 6aa ad5 2da 95d 4ae a4d d2a d95 5aa ab5 4b6
      a57 52b a93 749 ba4 baa 9b5 536 a96 d4a da4 dd2 6e9 2ec 96d 535 aa5 b52 b69 574 97a 4bb 25b 52b a95
      ad2 b5a 56d 26e 92e c96 e4a ea5 6d2 ad6 55b 4ab 64b b25 b92 ba9 5b4 ab6 556 aaa d52 ec9 6e4 aea 56d
      2ae 956 aaa d55 5aa 5b5 2ba 95d 49b a4d b2a b55 56a 96d 4ae a57 526 e93 749 755 36a a6b 52d a95 b49
      ba4 bd2 5d9 2da 95b 52b 6a5 6d2 6e9 2f4 976 4b6 a57 52b 5a5 5b4 ada 4dd 25d 92d a95 d4a da5 5aa ab5
      536 c97 64b 725 752 b69 56a aad 555 aa5 d92 da9 5d4 ada 55d 2ad 555 aa9 b54 b6a 575 27a 937 49b 555
      6aa ad5 2da 95d 4ad a4d d26 d92 da9 6d5 2d6 a57 52b 693 749 7a4 baa 5b5 2b6 a56 d4a da4 dd2 5e9 2ec
      96d 4ad a55 b4a b65 574 976 4bb 25b 52b a95 b4a b55 56a a6d 92e c96 d4a ea5 6d2 ad5 55a aab 54b aa5
      b52 ba9 3b4 9b6 55a aaa d53 6a9 6d4 aea 4ed 26e 936 a96 d52 daa 5b5 2ba 93b 49b a4b aa5 b52 d6a 56d
      2ae a56 d26 e92 f49 754 b6a 56d 4ad a55 b49 ba4 bd2 5d5 2da 95b 4ab 555 6ca 6e9 2ec 976 4b6 a57 52b
      555 6aa ad5 4da a5d 52d a95 d4a d95 5aa ab5 536 a97 54b 6a5 751 769 36a 9b5 555 aa5 d52 da9 5d4 5da
      2dc a6d 52d aa5 b52 b6a 575 176 8b7 457 54b 6a5 ad4 ada 55d 49d a2d d15 d8a ea9 6d4 ad6 55a cab 68b
      745 762 ba9 5b4 ab6 556 aaa d54 dc9 5d8 aea 56d 2ae 956 aaa b55 56a 9b5 2ba 957 49b a55 b2a b55 56a
      a6d 4ae a55 d26 ea2 ec9 6d5 35a a6b 52b a95 b49 ba8 bb2 5b9 2da a5b 54b 6a5 6d2 aea 2ed 16e 4ae a56
      d4a da5 5b4 aba 4bb 45b 92b a95 b4a da5 5aa aad 956 c96 e4a ea5 752 b69 56c aad 555 aa5 b52 ba9 5d4
      ada 55b 2ab 555 6aa ad4 aea 575 26e 937 497 555 6aa ad5 2da 95d 49b a4d d25 d92 daa 6b5 4b6 a56 d2a
      e93 749 764 b6a 575 4b6 a56 b4a da4 dd2 5d9 2dc 95d 4ad a55 b4a b69 574 976 4b7 257 52b 695 6ca ad5
      55b 25d 92d c95 d4a ea5 5d2 ad5 55a aab 54b 6a5 752 ba9 374 9b6 556 aaa d52 da9 5d4 aea 4dd 26e 92e
      aa6 d54 daa 5b5 2b6 937 497 a4b b25 b52 b6a 56d 4ad a55 d25 e92 ec9 6d4 aea 56b 4ab 695 b49 ba4 bb2
      5b9 2ba 95b 4ab 555 6d2 6d9 2ec 96e 4ae a56 d2a d95 5aa ab5 4bb 25b 92b a95 b4a ba5 5aa ab5 536 a96
      d4a ea4 f52 6e9 36c aad 555 aa5 b52 ba9 5b4 9ba 4db 25d 52d aa5 ad4 aea 56d 26e 92f 497 54b 6a5 6d4
      ada 95b 49b a4b d25 d92 da9 5b4 ad6 956 cab 693 749 764 b6a 575 2b6 956 aaa d54 db2 5d9 2dc 95d 4ad
      a55 aaa b55 56a 975 4b6 a57 52b 693 74a b55 56a a6d 52d a95 d49 da4 dd2 6d5 35a aab 54b 6a5 752 769
      374 976 4b6 a5a d4b 5a9 5d4 ada 4dd 25e 92e a96 d4a da9 5b4 ab6 937 497 a4b b25 b52 b69 56a aad 955
      d25 d92 ec9 6d4 aea 56b 2ad 555 aa9 b64 bb2 5b5 2ba 95b 4ab 555 6aa 6d5 2ea 96d 4ae a4e d26 d55 6aa
      ab5 4da a5b 52b a8b b45 ba4 daa 5b5 4b6 a56 d4a ea4 ed1 6e8 aea 96d 4b5 a95 b4a ba9 5b4 5ba 2bb 15d
      52d a95 aca b59 56d 26e 8af 457 52b 6a5 6d2 ad5 55b 29b a2b b15 d52 da9 5d2 ad5 55a aab 553 6a5 754
      b6a 375 2b6 556 aaa d54 daa 5d4 ada 8dd 45d 94d aa6 d54 d6a 575 2b6 a57 517 68b 725 b54 b6a 96d 4ad`,
  },
];

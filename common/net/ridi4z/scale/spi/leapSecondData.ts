/** All leap seconds so far, as announced in IERS Bulletin C. */
export const DATA_TO_LEAPSECONDS = `
# One row for each leap second, in ascending order:
# the day of UTC at whose end it happens, as YYYY-MM-DD,
# then a comma and "+" for an inserted second (23:59:60)
# or "-" for one that is left out (23:59:59).
# A row without a sign means an inserted second.
1972-06-30, +
1972-12-31, +
1973-12-31, +
1974-12-31, +
1975-12-31, +
1976-12-31, +
1977-12-31, +
1978-12-31, +
1979-12-31, +
1981-06-30, +
1982-06-30, +
1983-06-30, +
1985-06-30, +
1987-12-31, +
1989-12-31, +
1990-12-31, +
1992-06-30, +
1993-06-30, +
1994-06-30, +
1995-12-31, +
1997-06-30, +
1998-12-31, +
2005-12-31, +
2008-12-31, +
2012-06-30, +
2015-06-30, +
2016-12-31, +
@expires=2018-12-28
`.trim();

/** The identifier of a time zone: a fixed offset or a name. */
export interface TZID {
  canonical(): string;
}

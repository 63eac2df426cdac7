/** The fields of a time of day, independent of the class that holds them. */
export interface WallTime {
  getHour(): number;
  getMinute(): number;
  getSecond(): number;
  getNanosecond(): number;
}

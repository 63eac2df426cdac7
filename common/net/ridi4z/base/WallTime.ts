/** A time of day, seen without its concrete type. */
export interface WallTime {
  getHour(): number;
  getMinute(): number;
  getSecond(): number;
  getNanosecond(): number;
}

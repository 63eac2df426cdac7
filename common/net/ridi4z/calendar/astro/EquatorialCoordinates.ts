/** A position in the sky, relative to the celestial equator. */
export abstract class EquatorialCoordinates {
  /** In degrees. */
  abstract getRightAscension(): number;

  /** In degrees, positive north of the equator. */
  abstract getDeclination(): number;

  /** The right ascension in hours, minutes and seconds, such as "6:45:08". Truncated, so it never reads 24:00:00. */
  getRightAscensionHMS(): string {
    const hours = this.getRightAscension() / 15;
    const minutes = (hours - Math.floor(hours)) * 60;
    const seconds = (minutes - Math.floor(minutes)) * 60;
    const twoDigits = (value: number) => String(Math.floor(value)).padStart(2, '0');
    return `${Math.floor(hours)}:${twoDigits(minutes)}:${twoDigits(seconds)}`;
  }
}

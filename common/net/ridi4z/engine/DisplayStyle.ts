/** The level of detail of a localized date or time format. */
export interface DisplayStyle {
  getStyleValue(): number;
}

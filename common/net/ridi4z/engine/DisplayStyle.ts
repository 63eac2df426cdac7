/** How much of a date or time a localized text shows. */
export interface DisplayStyle {
  getStyleValue(): number;
}

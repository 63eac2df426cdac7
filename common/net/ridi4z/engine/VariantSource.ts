/** Something that names one variant of a calendar. */
export interface VariantSource {
  getVariant(): string;
}

/** Something that names one variant of a calendar. */
export interface VariantSource {
  getVariant(): string;
}

export function variantName(variant: string | VariantSource): string {
  return typeof variant === 'string' ? variant : variant.getVariant();
}

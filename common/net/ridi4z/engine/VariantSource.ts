/** An object that identifies a calendar variant. */
export interface VariantSource {
  getVariant(): string;
}

export function variantName(variant: string | VariantSource): string {
  return typeof variant === 'string' ? variant : variant.getVariant();
}

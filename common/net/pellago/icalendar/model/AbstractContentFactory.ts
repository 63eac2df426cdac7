/** Finds the maker of a name: exactly as it is written, the library's own before those that a host adds. */
export abstract class AbstractContentFactory<F> {
  private readonly defaultFactories = new Map<string, F>();
  private readonly extendedFactories = new Map<string, F>();

  registerDefaultFactory(key: string, factory: F): void {
    this.defaultFactories.set(key, factory);
  }

  registerExtendedFactory(key: string, factory: F): void {
    this.extendedFactories.set(key, factory);
  }

  getFactory(key: string): F | null {
    return this.defaultFactories.get(key) ?? this.extendedFactories.get(key) ?? null;
  }

  /** Names that nobody registered are taken as they are. */
  allowIllegalNames(): boolean {
    return true;
  }
}

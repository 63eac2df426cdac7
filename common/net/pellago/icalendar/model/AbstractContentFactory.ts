/** Looks up factories by case-sensitive name. Built-in factories take precedence over registered ones. */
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

  /** Unregistered names are always accepted. */
  allowIllegalNames(): boolean {
    return true;
  }
}

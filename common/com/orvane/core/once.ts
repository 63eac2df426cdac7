/** Puts off making a process-wide value until somebody asks for it, so that loading a module does nothing. */
export function once<T>(make: () => T): () => T {
  let made: { value: T } | undefined;
  return () => (made ??= { value: make() }).value;
}

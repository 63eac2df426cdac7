/** Provides the host name for generated UIDs. */
export interface HostInfo {
  readonly hostName: string;
}

export class SimpleHostInfo implements HostInfo {
  constructor(readonly hostName: string) {}
}

/** Names the computer that makes identifiers. */
export interface HostInfo {
  readonly hostName: string;
}

export class SimpleHostInfo implements HostInfo {
  constructor(readonly hostName: string) {}
}

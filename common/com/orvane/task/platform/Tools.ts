/** The services that the host provides in addition to dates and logging. */
export interface Tools {
  getUUID(): string;
  /** Returns the user's language tag, or null if it is unknown. */
  getDefaultLocale(): string | null;
  /** Returns the signed-in user's server ID. The library compares it as a string. */
  getCurrentRemoteUserId(): string | number;
  getUserId(): string | number;
}

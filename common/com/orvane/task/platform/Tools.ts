/** What the library asks of its host beside dates and logs. */
export interface Tools {
  getUUID(): string;
  /** The user's language tag, where the host knows one. */
  getDefaultLocale(): string | null;
  /** The signed-in user as the server knows them; compared as text. */
  getCurrentRemoteUserId(): string | number;
  getUserId(): string | number;
}

/**
 * Tests for the "inbox" prefix, case-sensitively; a missing sid gives false.
 */
export function isInbox(sid: string | null | undefined): boolean {
  return sid?.startsWith('inbox') ?? false;
}

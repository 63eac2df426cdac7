/*
 * Carries the list data that the filters read from the host, with value equality instead of object
 * identity. `equals` and `hashCode` cover the same eight fields, so a new field that counts for
 * equality must be added to both. The fields are mutable, so changing one also changes the hash.
 */
import { hashOf, longHash } from '#core/hash.ts';
import { compare, type Int64 } from '#core/Int64.ts';
import { ProjectPermission } from '#task/constant/lists.ts';

/** The fields of a host list that the filters need. */
export class FilterProject {
  sid: string;
  userCount: number;
  /** "write", "comment" or "read". An empty string means "write". */
  permission: string;
  isClosed: boolean;
  private sortOrder: Int64;
  isInbox: boolean;
  /**
   * Not a constructor parameter, so `createProject` leaves it empty and the host assigns it
   * afterwards. It still counts in `equals` and `hashCode`.
   */
  name = '';

  constructor(
    sid = '',
    userCount = 1,
    permission?: string | null,
    isClosed = false,
    sortOrder: Int64 = 0,
    isInbox = false,
  ) {
    this.sid = sid;
    this.userCount = userCount;
    // Only null and undefined become `WRITE`. An empty string is stored unchanged, so readers must
    // handle it themselves.
    this.permission = permission ?? ProjectPermission.WRITE;
    this.isClosed = isClosed;
    this.sortOrder = sortOrder;
    this.isInbox = isInbox;
  }

  static createProject(
    sid: string,
    userCount: number,
    permission: string | null | undefined,
    isClosed: boolean,
    sortOrder: Int64,
    isInbox: boolean,
  ): FilterProject {
    return new FilterProject(sid, userCount, permission, isClosed, sortOrder, isInbox);
  }

  getSortOrder(): Int64 {
    return this.sortOrder;
  }

  setSortOrder(sortOrder: Int64): void {
    this.sortOrder = sortOrder;
  }

  isShared(): boolean {
    // A count of 1, the default, means that the list isn't shared.
    return this.userCount > 1;
  }

  equals(other: unknown): boolean {
    return (
      other instanceof FilterProject &&
      this.sid === other.sid &&
      this.userCount === other.userCount &&
      this.permission === other.permission &&
      this.isClosed === other.isClosed &&
      compare(this.sortOrder, other.sortOrder) === 0 &&
      this.isInbox === other.isInbox &&
      this.name === other.name
    );
  }

  hashCode(): number {
    const { sid, userCount, permission, isClosed, sortOrder, isInbox, name } = this;
    return hashOf(sid, userCount, permission, Number(isClosed), longHash(sortOrder), Number(isInbox), name);
  }
}

/*
 * Tests an item's assignee against one expected value, which is either a keyword such as `TYPE_ME`
 * or an assignee's ID. `build` makes one filter per value, and the enclosing group decides how
 * they combine.
 */
import type { FilterData } from '../../../filterInterface/data/FilterData.ts';
import { lazyCurrentUser } from '../../../rules/currentUser.ts';
import { FilterAssignType } from '../../../vocabulary.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

const { TYPE_ME, TYPE_OTHER, TYPE_NO_ASSIGNEE, TYPE_ANYONE } = FilterAssignType;

export class AssigneeLogicFilter implements LogicFilter {
  constructor(
    readonly expected: string,
    private readonly currentUser = lazyCurrentUser(),
  ) {}

  /**
   * All the filters share one `currentUser` function, which is called only when `TYPE_ME` or
   * `TYPE_OTHER` needs it.
   */
  static build(expected: readonly string[], currentUser = lazyCurrentUser()): AssigneeLogicFilter[] {
    return expected.map((assignee) => new AssigneeLogicFilter(assignee, currentUser));
  }

  filter({ assignSid }: FilterData): boolean {
    const isAssigned = assignSid != null && assignSid !== '-1';
    switch (this.expected) {
      case TYPE_ME:
        return assignSid === this.currentUser();
      case TYPE_OTHER:
        // The `isAssigned` check is needed because null and "-1" also differ from the current
        // user's ID.
        return isAssigned && assignSid !== this.currentUser();
      case TYPE_NO_ASSIGNEE:
        return !isAssigned;
      case TYPE_ANYONE:
        return isAssigned;
      default:
        return assignSid === this.expected;
    }
  }
}

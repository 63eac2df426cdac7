/*
 * Decides whether an item belongs to a chosen list, project group or team. The builders create one
 * filter per sid, filling one constructor slot and leaving the others null, and `build` chooses
 * the slot from the prefix of each rule string.
 */
import { trim } from '#core/trim.ts';
import { EntityIdentify } from '#task/constant/records.ts';
import { FilterData } from '../../../filterInterface/data/FilterData.ts';
import { isInbox } from '../../../isInbox.ts';
import { parseItem } from '../../../rules/values.ts';
import { CategoryType, FilterTeamType } from '../../../vocabulary.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

type Sid = string | null;

/** Matches the items of one list, project group or team. */
export class ListOrGroupLogicFilter implements LogicFilter {
  constructor(
    readonly listSids: Sid = null,
    readonly groupSids: Sid = null,
    readonly teamSids: Sid = null,
  ) {}

  static buildList(expected: readonly string[]): ListOrGroupLogicFilter[] {
    return expected.map((sid) => new ListOrGroupLogicFilter(sid));
  }

  static buildGroup(expected: readonly string[]): ListOrGroupLogicFilter[] {
    return expected.map((sid) => new ListOrGroupLogicFilter(null, sid));
  }

  static buildTeam(expected: readonly string[]): ListOrGroupLogicFilter[] {
    return expected.map((sid) => new ListOrGroupLogicFilter(null, null, sid));
  }

  /** Parses strings such as "list:p1,p2". */
  static build(expected: readonly string[]): ListOrGroupLogicFilter[] {
    return expected.map(trim).flatMap((part) => {
      if (part.startsWith(CategoryType.CATEGORY_LIST)) return ListOrGroupLogicFilter.buildList(parseItem(part));
      if (part.startsWith(CategoryType.CATEGORY_GROUP)) return ListOrGroupLogicFilter.buildGroup(parseItem(part));
      // A string with none of the three prefixes contributes no filter.
      return part.startsWith(CategoryType.CATEGORY_TEAM) ? ListOrGroupLogicFilter.buildTeam(parseItem(part)) : [];
    });
  }

  filter({ type, projectSid, projectGroupSid, teamSid }: FilterData): boolean {
    const { listSids, groupSids, teamSids } = this;
    // The null checks keep an unset slot from matching an item whose own sid is null.
    if (listSids !== null && listSids === projectSid) return true;
    if (groupSids !== null && groupSids === projectGroupSid) return true;
    // Calendar items can match only by list or group sid, so this must precede the all-lists and
    // team checks.
    if (type === FilterData.TYPE_CALENDAR) return false;
    if (listSids === EntityIdentify.PROJECT_ALL_SID) return true;
    // An item without a team counts as personal, except in the inbox.
    const isPersonal = teamSids === FilterTeamType.TYPE_PERSONAL_TEAM && teamSid == null && !isInbox(projectSid);
    return isPersonal || (teamSids !== null && teamSids === teamSid);
  }
}

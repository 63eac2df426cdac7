import { EntityIdentify } from '#task/constant/records.ts';
import { FilterData } from '../../../filterInterface/data/FilterData.ts';
import { isInbox } from '../../../isInbox.ts';
import { trim } from '../../../text.ts';
import { parseItem } from '../../../values.ts';
import { CategoryType, FilterTeamType } from '../../../vocabulary.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

const { CATEGORY_LIST, CATEGORY_GROUP, CATEGORY_TEAM } = CategoryType;
const KINDS = [CATEGORY_LIST, CATEGORY_GROUP, CATEGORY_TEAM] as const;
type Kind = (typeof KINDS)[number];

/** One list, project group or team. */
export class ListOrGroupLogicFilter implements LogicFilter {
  constructor(
    private readonly kind: Kind,
    private readonly sid: string,
  ) {}

  /** Reads parts such as "list:p1,p2". */
  static build(expected: readonly string[]): ListOrGroupLogicFilter[] {
    return expected.map(trim).flatMap((part) => {
      const kind = KINDS.find((word) => part.startsWith(word));
      return kind ? parseItem(part).map((sid) => new ListOrGroupLogicFilter(kind, sid)) : [];
    });
  }

  filter({ type, projectSid, projectGroupSid, teamSid }: FilterData): boolean {
    if (this.kind === CATEGORY_GROUP) return projectGroupSid === this.sid;
    const isEvent = type === FilterData.TYPE_CALENDAR;
    if (this.kind === CATEGORY_LIST) {
      return projectSid === this.sid || (this.sid === EntityIdentify.PROJECT_ALL_SID && !isEvent);
    }
    const isPersonal = this.sid === FilterTeamType.TYPE_PERSONAL_TEAM && teamSid == null && !isInbox(projectSid);
    return !isEvent && (teamSid === this.sid || isPersonal);
  }
}

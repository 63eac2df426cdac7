/*
 * Resolves a selection of list, group and team IDs to lists through `QueryFilterHelper`, and
 * converts it to a stored condition. The IDs sit in `mValue`, `groupSids` and `teamSids`, and are
 * looked up again on each call, so results follow changes to the selection. `getValidProject` and
 * `getValidStatus` disregard teams and the logic type, while the choice of a default list takes
 * both into account.
 */
import { compare } from '#core/Int64.ts';
import { ProjectPermission } from '#task/constant/lists.ts';
import { EntityIdentify } from '#task/constant/records.ts';
import type { ConditionModel } from '../data/model/ConditionModel.ts';
import {
  GroupConditionModel,
  ListConditionModel,
  ListOrGroupConditionModel,
  TeamConditionModel,
} from '../data/model/conditionKinds.ts';
import { FilterProject } from '../filterInterface/data/FilterProject.ts';
import { QueryFilterHelper } from '../filterInterface/QueryFilterHelper.ts';
import { CategoryType, FilterEditType, LogicType } from '../vocabulary.ts';
import { FilterItemBaseEntity } from './FilterItemBaseEntity.ts';

const { FILTER_CALENDAR_ID, FILTER_HABIT_ID, PROJECT_ALL_SID } = EntityIdentify;

/** A condition that selects lists by ID (`mValue`), by group or by team. Lookups in the host aren't cached. */
export class FilterListOrGroupEntity extends FilterItemBaseEntity {
  override type: number = FilterEditType.TYPE_LIST;
  groupSids: string[] | null = null;
  teamSids: string[] | null = null;

  /**
   * Counts lists after the lookup, not IDs, so one group that holds three lists counts as
   * multiple.
   */
  override hasMultipleValue(): boolean {
    return this.getValidProject().length > 1;
  }

  override hasValue(): boolean {
    return super.hasValue() || !!this.groupSids?.length || !!this.teamSids?.length;
  }

  override get analyticsName(): string {
    return CategoryType.CATEGORY_LIST;
  }

  /** Returns the selected open lists and the selected groups' lists, then the calendar and habit pseudo-lists. */
  getValidProject(): FilterProject[] {
    return bySortOrder([...this.getProjects(), ...this.subProjects, ...this.pseudoProjects]);
  }

  get subProjects(): FilterProject[] {
    return (this.groupSids ?? []).flatMap((sid) => QueryFilterHelper.getProjectsByProjectGroupSid(sid) ?? []);
  }

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    const parts = [
      { part: new ListConditionModel(), sids: this.mValue },
      { part: new GroupConditionModel(), sids: this.groupSids },
      { part: new TeamConditionModel(), sids: this.teamSids },
    ].flatMap(({ part, sids }) => {
      // Null and empty selections produce no part. With one list ID, one group ID and null teams,
      // the model gets two parts.
      if (!sids?.length) return [];
      part.conditionOrList = [...sids];
      return [part];
    });
    const model = new ListOrGroupConditionModel();
    model.conditionType = conditionType;
    // NOT applies to the outer condition only, while the IDs inside each part stay under "or". Any
    // other logic type, AND included, is stored as "or".
    if (this.logicType === LogicType.NOT) model.conditionNotList = parts;
    else model.conditionOrList = parts;
    return model;
  }

  get defaultProject(): FilterProject | null {
    return this.getDefaultProject(false);
  }

  /** The list for a task created in the smart list: the user's default if it matches, else the first suitable one. */
  getDefaultProject(withShare: boolean): FilterProject | null {
    const candidates = bySortOrder(this.getAvailableProjects()).filter((project) => !project.isClosed);
    // The user's default is accepted even if it is shared and `withShare` is false, since only
    // membership in the open candidates counts.
    const userDefault = candidates.length > 0 ? QueryFilterHelper.getNewTaskDefaultAddProject() : null;
    if (userDefault && includes(candidates, userDefault)) return userDefault;
    // Without `withShare`, the first unshared list in sort order wins. Otherwise, or if there is
    // none, the first writeable list is taken, and the host's default list is the last resort.
    return (
      (withShare ? undefined : candidates.find((project) => !project.isShared())) ??
      candidates.find(isWriteable) ??
      QueryFilterHelper.getDefaultProject()
    );
  }

  /** The condition is invalid if none of its lists or groups is still available. */
  override getValidStatus(): number {
    const { VALID, PROJECT_INVALID, GROUP_INVALID } = FilterItemBaseEntity.ValidStatus;
    const hasGroups = !!this.groupSids?.length;
    const groupsGone = hasGroups && this.subProjects.length === 0;
    // Without list IDs, only vanished groups make the condition invalid, so a selection of teams
    // alone is valid.
    if (this.mValue.length === 0) return groupsGone ? GROUP_INVALID : VALID;
    if (hasGroups && !groupsGone) return VALID;
    // Reached when no group yields a list. Closed lists don't count as found here, so a selection
    // of only closed lists is reported as `PROJECT_INVALID`.
    const found =
      this.mValue.includes(PROJECT_ALL_SID) || this.getProjects().length > 0 || this.pseudoProjects.length > 0;
    return found ? VALID : PROJECT_INVALID;
  }

  private getProjects(): FilterProject[] {
    return this.namedProjects.filter((project) => !project.isClosed);
  }

  /**
   * IDs that the lookup can't resolve drop out. Closed lists stay in, and callers filter them.
   */
  private get namedProjects(): FilterProject[] {
    return this.mValue.flatMap((sid) => QueryFilterHelper.getProjectBySid(sid, false) ?? []);
  }

  private getAvailableProjects(): FilterProject[] {
    const named = [
      ...this.namedProjects,
      ...this.subProjects,
      ...(this.teamSids ?? []).flatMap((sid) => QueryFilterHelper.getProjectsByTeamSid(sid) ?? []),
    ];
    // NOT inverts the selection: if the host has A, B and C and the condition names B, the result
    // is A and C.
    if (this.logicType !== LogicType.NOT) return named;
    return QueryFilterHelper.getAllProjects().filter((project) => !includes(named, project));
  }

  /** Pseudo-lists that represent all calendar events and all habits. They sort after every real list. */
  private get pseudoProjects(): FilterProject[] {
    const projects: FilterProject[] = [];
    if (this.mValue.includes(FILTER_CALENDAR_ID) && QueryFilterHelper.isCalendarSubscriptionEnabled()) {
      // These are the two highest signed 64-bit values, which puts the calendar just before
      // habits. They must be bigints, because as plain numbers both would round to 2 ** 63 and
      // tie.
      projects.push(pseudoProject(FILTER_CALENDAR_ID, 2n ** 63n - 2n));
    }
    if (this.mValue.includes(FILTER_HABIT_ID)) projects.push(pseudoProject(FILTER_HABIT_ID, 2n ** 63n - 1n));
    return projects;
  }
}

function pseudoProject(sid: string, sortOrder: bigint): FilterProject {
  const project = new FilterProject(sid);
  project.setSortOrder(sortOrder);
  return project;
}

function bySortOrder(projects: readonly FilterProject[]): FilterProject[] {
  return projects.toSorted((a, b) => compare(a.getSortOrder(), b.getSortOrder()));
}

/**
 * Uses `equals` rather than identity, so different objects for the same list can match.
 */
function includes(projects: readonly FilterProject[], target: FilterProject): boolean {
  return projects.some((project) => project.equals(target));
}

/**
 * A list without a permission value counts as writeable.
 */
function isWriteable({ permission }: FilterProject): boolean {
  return !permission || permission === ProjectPermission.WRITE;
}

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

/** Lists by themselves (the value list), by their group and by their team. The host is asked anew on every call. */
export class FilterListOrGroupEntity extends FilterItemBaseEntity {
  override type: number = FilterEditType.TYPE_LIST;
  groupSids: string[] | null = null;
  teamSids: string[] | null = null;

  override hasMultipleValue(): boolean {
    return this.getValidProject().length > 1;
  }

  override hasValue(): boolean {
    return super.hasValue() || !!this.groupSids?.length || !!this.teamSids?.length;
  }

  override get analyticsName(): string {
    return CategoryType.CATEGORY_LIST;
  }

  /** The open lists that are named, those of the named groups, then all calendar events and all habits. */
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
      if (!sids?.length) return [];
      part.conditionOrList = [...sids];
      return [part];
    });
    const model = new ListOrGroupConditionModel();
    model.conditionType = conditionType;
    if (this.logicType === LogicType.NOT) model.conditionNotList = parts;
    else model.conditionOrList = parts;
    return model;
  }

  get defaultProject(): FilterProject | null {
    return this.getDefaultProject(false);
  }

  /** Where a task goes that is made in the smart list: the user's own choice, else the first list that fits. */
  getDefaultProject(withShare: boolean): FilterProject | null {
    const pool = bySortOrder(this.getAvailableProjects()).filter((project) => !project.isClosed);
    const chosen = pool.length > 0 ? QueryFilterHelper.getNewTaskDefaultAddProject() : null;
    if (chosen && includes(pool, chosen)) return chosen;
    return (
      (withShare ? undefined : pool.find((project) => !project.isShared())) ??
      pool.find(isWriteable) ??
      QueryFilterHelper.getDefaultProject()
    );
  }

  /** Invalid when nothing is left of what the condition names by list or by group. */
  override getValidStatus(): number {
    const { VALID, PROJECT_INVALID, GROUP_INVALID } = FilterItemBaseEntity.ValidStatus;
    const hasGroups = !!this.groupSids?.length;
    const groupsGone = hasGroups && this.subProjects.length === 0;
    if (this.mValue.length === 0) return groupsGone ? GROUP_INVALID : VALID;
    if (hasGroups && !groupsGone) return VALID;
    const found =
      this.mValue.includes(PROJECT_ALL_SID) || this.getProjects().length > 0 || this.pseudoProjects.length > 0;
    return found ? VALID : PROJECT_INVALID;
  }

  private getProjects(): FilterProject[] {
    return this.namedProjects.filter((project) => !project.isClosed);
  }

  private get namedProjects(): FilterProject[] {
    return this.mValue.flatMap((sid) => QueryFilterHelper.getProjectBySid(sid, false) ?? []);
  }

  private getAvailableProjects(): FilterProject[] {
    const named = [
      ...this.namedProjects,
      ...this.subProjects,
      ...(this.teamSids ?? []).flatMap((sid) => QueryFilterHelper.getProjectsByTeamSid(sid) ?? []),
    ];
    if (this.logicType !== LogicType.NOT) return named;
    return QueryFilterHelper.getAllProjects().filter((project) => !includes(named, project));
  }

  /** All calendar events and all habits stand behind every real list. */
  private get pseudoProjects(): FilterProject[] {
    const projects: FilterProject[] = [];
    if (this.mValue.includes(FILTER_CALENDAR_ID) && QueryFilterHelper.isCalendarSubscriptionEnabled()) {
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

function includes(projects: readonly FilterProject[], wanted: FilterProject): boolean {
  return projects.some((project) => project.equals(wanted));
}

function isWriteable({ permission }: FilterProject): boolean {
  return !permission || permission === ProjectPermission.WRITE;
}

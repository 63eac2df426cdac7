/*
 * Gives the filters null-tolerant access to the host's lists, tags, settings and table aliases
 * through one static service reference. Each call reads that reference again and caches nothing,
 * so replacing the service takes effect at once. Most methods only forward the call and supply a
 * default, but the methods that return sorted tags also remove duplicates and order the result.
 */
import { compare } from '#core/Int64.ts';
import { SmartProjectVisibilityConst } from '#task/SmartProjectVisibilityConst.ts';
import type { FilterProject } from './data/FilterProject.ts';
import type { FilterTag } from './data/FilterTag.ts';
import type { QueryFilterService } from './QueryFilterService.ts';

/**
 * The filters' access to host data. The host sets `queryFilterService` before calling the library. If the service is
 * missing or returns null, each method returns a default: usually null, an empty array or false.
 */
export class QueryFilterHelper {
  static queryFilterService: QueryFilterService | null = null;

  private constructor() {}

  static getProjectBySid(projectId: string, withDeleted: boolean): FilterProject | null {
    return service()?.getProjectBySid(projectId, withDeleted) ?? null;
  }

  static getProjectsByProjectGroupSid(groupId: string): FilterProject[] | null {
    return service()?.getProjectsByProjectGroupSid(groupId) ?? null;
  }

  static getProjectsByTeamSid(teamSid: string): FilterProject[] | null {
    return service()?.getProjectsByTeamSid(teamSid) ?? null;
  }

  static isCalendarSubscriptionEnabled(): boolean {
    return service()?.isCalendarSubscriptionEnabled() ?? false;
  }

  static getAllProjectsWithoutInbox(): FilterProject[] {
    return service()?.getAllProjectsWithoutInbox() ?? [];
  }

  static getAllProjects(): FilterProject[] {
    return service()?.getAllProjects() ?? [];
  }

  static getNewTaskDefaultAddProject(): FilterProject | null {
    return service()?.getDefaultAddProject() ?? null;
  }

  /** Returns the inbox. */
  static getDefaultProject(): FilterProject | null {
    return service()?.getInbox() ?? null;
  }

  static getTagByName(name: string): FilterTag | null {
    return service()?.getTagByName(name) ?? null;
  }

  static getTagsByParent(names: string[] | null | undefined): FilterTag[] {
    // Null names skip the service call and give an empty array. An empty array is truthy, so it
    // still reaches the host.
    return (names && service()?.getTagsByParent(names)) ?? [];
  }

  static getSortedTagsByStrings(names: string[] | null | undefined): FilterTag[] {
    // The result follows the tags' sort order, not the order of `names`.
    return sorted((names && service()?.getTagsByStrings(names)) ?? []);
  }

  static getTagsShowListStatus(): string {
    // The host may use any letter case, but callers compare the result with `===`, so it is
    // lowercased here. For example, "AUTO" becomes "auto".
    return (service()?.getTagsShowListStatus() ?? SmartProjectVisibilityConst.HIDE).toLowerCase();
  }

  static getAllSortedTags(): FilterTag[] {
    return sorted(service()?.getAllTags() ?? []);
  }

  static getTag2CountSimpleMap(): Map<FilterTag, number> {
    // The keys are objects, so `Map.get` finds an entry only for the same instance. Callers that
    // hold another instance of a tag must search the entries with `equals`.
    return service()?.getTag2CountSimpleMap() ?? new Map();
  }

  static getAllProjectSids(): string[] {
    return service()?.getAllProjectSids() ?? [];
  }

  static getAllNotDeletedProjectGroupSid(): string[] {
    return service()?.getAllNotDeletedProjectGroupSid() ?? [];
  }

  static isShowSubtask(): boolean {
    return service()?.isShowChecklist() ?? false;
  }

  static getTaskQueryTablePrefix(): string {
    return service()?.getTaskQueryTablePrefix() ?? 'T';
  }

  static getChecklistQueryChecklistTablePrefix(): string {
    // The default aliases differ between the two queries: "T" is the task table in the task query
    // but the checklist table here, where the task table is "J1". Only null or undefined selects a
    // default, so an empty string from the host is kept.
    return service()?.getChecklistQueryChecklistTablePrefix() ?? 'T';
  }

  static getChecklistQueryTaskTablePrefix(): string {
    return service()?.getChecklistQueryTaskTablePrefix() ?? 'J1';
  }

  static getChecklistQueryProjectTablePrefix(): string {
    return service()?.getChecklistQueryProjectTablePrefix() ?? 'J2';
  }
}

function service(): QueryFilterService | null {
  return QueryFilterHelper.queryFilterService;
}

/** Sorts by sort order. Of tags with the same name, only the first is kept. */
function sorted(tags: readonly FilterTag[]): FilterTag[] {
  // The first tag with a name wins, so the host's order decides which duplicate survives.
  // Spreading the map's values makes a new array, so sorting leaves the host's array untouched.
  const byName = new Map<string, FilterTag>();
  for (const tag of tags) if (!byName.has(tag.tagName)) byName.set(tag.tagName, tag);
  return [...byName.values()].sort((a, b) => compare(a.sortOrder, b.sortOrder));
}

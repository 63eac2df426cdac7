import type { FilterProject } from './data/FilterProject.ts';
import type { FilterTag } from './data/FilterTag.ts';

type Nullable<T> = T | null | undefined;

/** The lists, tags and settings that the host provides to the filters. Any method may return null or undefined. */
export interface QueryFilterService {
  getProjectBySid(projectId: string, withDeleted: boolean): Nullable<FilterProject>;
  getProjectsByProjectGroupSid(groupId: string): Nullable<FilterProject[]>;
  /** `teamSid` may be "personal", which means the lists that belong to no team. */
  getProjectsByTeamSid(teamSid: string): Nullable<FilterProject[]>;
  /** Whether calendar subscriptions are enabled. */
  isCalendarSubscriptionEnabled(): Nullable<boolean>;
  getAllProjectsWithoutInbox(): Nullable<FilterProject[]>;
  getAllProjects(): Nullable<FilterProject[]>;
  /** Returns the default list for new tasks. */
  getDefaultAddProject(): Nullable<FilterProject>;
  getInbox(): Nullable<FilterProject>;
  getTagByName(name: string): Nullable<FilterTag>;
  /** Returns the children of the named tags. `names` may include the flags "!tag" and "*withtags". */
  getTagsByParent(names: string[]): Nullable<FilterTag[]>;
  getTagsByStrings(names: string[]): Nullable<FilterTag[]>;
  /** The visibility of the tag list: "auto", "show" or "hide", in any letter case. */
  getTagsShowListStatus(): Nullable<string>;
  getAllTags(): Nullable<FilterTag[]>;
  /** Returns each tag's usage count. The keys must equal the tags from `getAllTags`. */
  getTag2CountSimpleMap(): Nullable<Map<FilterTag, number>>;
  getAllProjectSids(): Nullable<string[]>;
  getAllNotDeletedProjectGroupSid(): Nullable<string[]>;
  /** Whether smart lists show checklist items. */
  isShowChecklist(): Nullable<boolean>;
  /** The alias of the task table in the host's task query. */
  getTaskQueryTablePrefix(): Nullable<string>;
  /** The aliases of the three tables in the host's query for checklist items. */
  getChecklistQueryChecklistTablePrefix(): Nullable<string>;
  getChecklistQueryTaskTablePrefix(): Nullable<string>;
  getChecklistQueryProjectTablePrefix(): Nullable<string>;
}

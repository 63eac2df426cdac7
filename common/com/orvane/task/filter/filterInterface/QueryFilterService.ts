import type { FilterProject } from './data/FilterProject.ts';
import type { FilterTag } from './data/FilterTag.ts';

type Answer<T> = T | null | undefined;

/** The host's lists, tags and settings, as the filters ask for them. Any operation may answer nothing. */
export interface QueryFilterService {
  getProjectBySid(projectId: string, withDeleted: boolean): Answer<FilterProject>;
  getProjectsByProjectGroupSid(groupId: string): Answer<FilterProject[]>;
  /** The team may be "personal": the lists of no team. */
  getProjectsByTeamSid(teamSid: string): Answer<FilterProject[]>;
  /** Whether the user's subscribed calendars are switched on. */
  isCalendarSubscriptionEnabled(): Answer<boolean>;
  getAllProjectsWithoutInbox(): Answer<FilterProject[]>;
  getAllProjects(): Answer<FilterProject[]>;
  /** The list that new tasks go to. */
  getDefaultAddProject(): Answer<FilterProject>;
  getInbox(): Answer<FilterProject>;
  getTagByName(name: string): Answer<FilterTag>;
  /** The children of the named tags; "!tag" and "*withtags" may stand among the names. */
  getTagsByParent(names: string[]): Answer<FilterTag[]>;
  getTagsByStrings(names: string[]): Answer<FilterTag[]>;
  /** Whether the tag list is shown: "auto", "show" or "hide", in any case. */
  getTagsShowListStatus(): Answer<string>;
  getAllTags(): Answer<FilterTag[]>;
  /** How much each tag is used; its tags equal those of `getAllTags`. */
  getTag2CountSimpleMap(): Answer<Map<FilterTag, number>>;
  getAllProjectSids(): Answer<string[]>;
  getAllNotDeletedProjectGroupSid(): Answer<string[]>;
  /** Whether smart lists show checklist items. */
  isShowChecklist(): Answer<boolean>;
  /** The alias of the task table in the host's task query. */
  getTaskQueryTablePrefix(): Answer<string>;
  /** The aliases of the three tables in the host's query for checklist items. */
  getChecklistQueryChecklistTablePrefix(): Answer<string>;
  getChecklistQueryTaskTablePrefix(): Answer<string>;
  getChecklistQueryProjectTablePrefix(): Answer<string>;
}

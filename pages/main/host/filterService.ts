import { FilterProject, FilterTag } from '#task/filter/filterInterface/data/index.ts';
import type { QueryFilterService } from '#task/filter/filterInterface/index.ts';
import { SmartProjectVisibilityConst } from '#task/index.ts';
import type { List } from '../../../shell/messages.ts';

export interface ListsAndTags {
  readonly lists: { readonly value: readonly List[] };
  /** The tags that are in use, sorted. */
  readonly tags: { readonly value: readonly string[] };
}

/** Answers the questions of the smart-list filters. This host has no groups, teams, shared lists or child tags. */
export function createFilterService({ lists, tags }: ListsAndTags): QueryFilterService {
  const projects = () =>
    lists.value.map(({ id, sid, isInbox }) => FilterProject.createProject(sid, 1, null, false, id, isInbox));
  const inbox = () => projects().find(({ isInbox }) => isInbox);
  // A tag is only a name, so it also exists while no task has it, and a task added in its smart list still gets it.
  const tagNamed = (name: string) => FilterTag.createTag(name, null, 0);
  return {
    getProjectBySid: (wanted) => projects().find(({ sid }) => sid === wanted),
    getAllProjects: projects,
    getAllProjectsWithoutInbox: () => projects().filter(({ isInbox }) => !isInbox),
    getAllProjectSids: () => lists.value.map(({ sid }) => sid),
    getDefaultAddProject: inbox,
    getInbox: inbox,
    getProjectsByProjectGroupSid: () => [],
    getProjectsByTeamSid: () => [],
    getAllNotDeletedProjectGroupSid: () => [],

    getTagByName: tagNamed,
    getTagsByStrings: (names) => names.map(tagNamed),
    getAllTags: () => tags.value.map(tagNamed),
    getTagsByParent: () => [],
    getTagsShowListStatus: () => SmartProjectVisibilityConst.SHOW,
    // The counts only matter while the status above is "auto".
    getTag2CountSimpleMap: () => null,

    isCalendarSubscriptionEnabled: () => true,
    isShowChecklist: () => true,

    // The table aliases of the store's smart-list queries.
    getTaskQueryTablePrefix: () => 'T',
    getChecklistQueryChecklistTablePrefix: () => 'T',
    getChecklistQueryTaskTablePrefix: () => 'J1',
    getChecklistQueryProjectTablePrefix: () => 'J2',
  };
}

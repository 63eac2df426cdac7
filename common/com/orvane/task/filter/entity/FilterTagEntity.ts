import { SmartProjectVisibilityConst } from '#task/SmartProjectVisibilityConst.ts';
import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { TagConditionModel } from '../data/model/conditionKinds.ts';
import type { FilterTag } from '../filterInterface/data/FilterTag.ts';
import { QueryFilterHelper } from '../filterInterface/QueryFilterHelper.ts';
import { CategoryType, FilterEditType, isTagFlag, LogicType, NOTAG_FLAG, WITH_TAG_FLAG } from '../vocabulary.ts';
import { FilterItemBaseEntity } from './FilterItemBaseEntity.ts';

/** A condition on tag names, or on the flags for "no tag" and "any tag". Lookups in the host aren't cached. */
export class FilterTagEntity extends FilterItemBaseEntity {
  static readonly TAG_CHAR = '#';

  override type: number = FilterEditType.TYPE_TAG;

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    return this.fill(new TagConditionModel(), conditionType);
  }

  override get analyticsName(): string {
    return CategoryType.CATEGORY_TAG;
  }

  /** The display names of the selected tags and their children. */
  get sortedTagList(): string[] {
    return flagsFirst([...this.mValue.map(displayName), ...childrenOf(this.mValue)]);
  }

  /**
   * The tags as the queries need them. With AND, each tag is grouped with its children, and any in a group may match.
   */
  get joinedTags(): (string | string[])[] {
    if (this.logicType !== LogicType.AND) return this.sortedTagList;
    return this.mValue.map((name) => (isTagFlag(name) ? name : [displayName(name), ...childrenOf([name])]));
  }

  /** The default tags for a task created in the smart list, chosen so that the task appears in it. */
  get defaultTagList(): string[] {
    const values = this.mValue;
    const hasNoTagFlag = values.includes(NOTAG_FLAG);
    if (this.logicType === LogicType.NOT) {
      if (!hasNoTagFlag) return [];
      const others = QueryFilterHelper.getSortedTagsByStrings(values).filter((tag) => !values.includes(tag.tagName));
      return unique([...firstTag(values), ...others.slice(0, 1).map((tag) => tag.getDisplayName())]);
    }
    if (this.logicType === LogicType.AND) {
      if (hasNoTagFlag) return [];
      const names = flagsFirst(values.map(displayName));
      return unique(names.flatMap((name) => (name === WITH_TAG_FLAG ? firstTag() : [name])));
    }
    if (values.includes(WITH_TAG_FLAG)) return firstTag();
    if (hasNoTagFlag || values.length === 0) return [];
    return QueryFilterHelper.getSortedTagsByStrings(values)
      .slice(0, 1)
      .map((tag) => tag.getDisplayName());
  }

  override hasMultipleValue(): boolean {
    return this.sortedTagList.length > 1;
  }
}

function displayName(name: string): string {
  return isTagFlag(name) ? name : (QueryFilterHelper.getTagByName(name)?.getDisplayName() ?? name);
}

function childrenOf(names: string[]): string[] {
  return QueryFilterHelper.getTagsByParent(names).map((tag) => tag.getDisplayName());
}

/** If the names include a flag, puts the flags first and sorts the rest. Otherwise keeps their order. */
function flagsFirst(names: string[]): string[] {
  const flags = names.filter(isTagFlag);
  if (flags.length === 0) return names;
  const others = names.filter((name) => !isTagFlag(name)).map((name) => ({ name, key: name.toLowerCase() }));
  others.sort((a, b) => (a.key < b.key ? -1 : a.key > b.key ? 1 : 0));
  return [...flags, ...others.map(({ name }) => name)];
}

/** Returns the first visible tag in the user's tag list as a one-element array, or an empty array. */
function firstTag(excludes: readonly string[] = []): string[] {
  const { AUTO, SHOW, HIDE } = SmartProjectVisibilityConst;
  const status = QueryFilterHelper.getTagsShowListStatus();
  let isVisible: (tag: FilterTag) => boolean = () => status === SHOW || status === HIDE;
  if (status === AUTO) {
    const counts = [...QueryFilterHelper.getTag2CountSimpleMap()];
    isVisible = (tag) => counts.some(([counted, count]) => count > 0 && counted.equals(tag));
  }
  const first = QueryFilterHelper.getAllSortedTags().find((tag) => !excludes.includes(tag.tagName) && isVisible(tag));
  return first ? [first.getDisplayName()] : [];
}

function unique(names: string[]): string[] {
  return [...new Set(names)];
}

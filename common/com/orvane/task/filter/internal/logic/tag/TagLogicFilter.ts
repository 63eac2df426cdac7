import type { FilterData } from '../../../filterInterface/data/FilterData.ts';
import { QueryFilterHelper } from '../../../filterInterface/QueryFilterHelper.ts';
import { ALL_FLAG, NOTAG_FLAG, WITH_TAG_FLAG } from '../../../vocabulary.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

const FLAGS = [ALL_FLAG, NOTAG_FLAG, WITH_TAG_FLAG];

export class TagLogicFilter implements LogicFilter {
  /** The accepted forms of the tag. The leading "#" is optional both in the rule and on the item. */
  private readonly spellings: readonly string[];

  constructor(readonly expected: string) {
    this.spellings = [expected, `#${expected}`, ...(expected.startsWith('#') ? [expected.slice(1)] : [])];
  }

  /** Builds a filter for each tag and flag, followed by one for each child tag. */
  static build(expected: readonly string[]): TagLogicFilter[] {
    const children = QueryFilterHelper.getTagsByParent(expected.filter((name) => !FLAGS.includes(name)));
    const names = new Set([...expected, ...children.map(({ tagName }) => tagName)]);
    return Array.from(names, (name) => new TagLogicFilter(name));
  }

  filter({ tags }: FilterData): boolean {
    switch (this.expected) {
      case ALL_FLAG:
        return true;
      case NOTAG_FLAG:
        return !tags?.length;
      case WITH_TAG_FLAG:
        return !!tags?.length;
      default:
        return !!tags?.some((tag) => this.spellings.includes(tag));
    }
  }
}

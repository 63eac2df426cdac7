/*
 * Checks how QueryFilterHelper passes on data from the host, and how lists and tags compare. The
 * service is a static field, so a test installs its own and it is removed afterwards. Sort orders
 * can be numbers or bigints, and the tests mix the two on purpose.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { FilterProject } from '#task/filter/filterInterface/data/FilterProject.ts';
import { FilterTag } from '#task/filter/filterInterface/data/FilterTag.ts';
import { QueryFilterHelper } from '#task/filter/filterInterface/QueryFilterHelper.ts';
import type { QueryFilterService } from '#task/filter/filterInterface/QueryFilterService.ts';

/**
 * The cast hides the methods that are left out, so a test must supply the ones that its calls
 * need.
 */
const install = (service: Partial<QueryFilterService>) => {
  QueryFilterHelper.queryFilterService = service as QueryFilterService;
};
afterEach(() => {
  QueryFilterHelper.queryFilterService = null;
});

test('QueryFilterHelper returns defaults if no service is installed', () => {
  expect(QueryFilterHelper.getProjectBySid('p', false)).toBeNull();
  expect(QueryFilterHelper.getAllProjects()).toEqual([]);
  expect(QueryFilterHelper.isShowSubtask()).toBe(false);
  expect(QueryFilterHelper.getTagsShowListStatus()).toBe('hide');
  expect(QueryFilterHelper.getTaskQueryTablePrefix()).toBe('T');
});

test('an empty string from the host is not replaced by the default', () => {
  // The status comes back in lower case, whatever case the host uses.
  install({ getTaskQueryTablePrefix: () => '', getTagsShowListStatus: () => 'SHOW' });
  expect(QueryFilterHelper.getTaskQueryTablePrefix()).toBe('');
  expect(QueryFilterHelper.getTagsShowListStatus()).toBe('show');
});

test('tags are sorted and deduplicated by name', () => {
  // Of the two tags named x, the one with 5 stays, although 1 would sort first. Comparing by
  // subtraction would throw here, because 5 - 5n is a TypeError.
  const tags = [new FilterTag('x', null, 5), new FilterTag('x', null, 1), new FilterTag('y', null, 5n)];
  install({ getAllTags: () => [...tags, new FilterTag('z', null, -(2n ** 63n))] });
  expect(QueryFilterHelper.getAllSortedTags().map((tag) => `${tag.tagName}${tag.sortOrder}`)).toEqual([
    `z${-(2n ** 63n)}`,
    'x5',
    'y5',
  ]);
});

// Null ends the call early, but an empty list is still passed to the host.
test('getTagsByParent doesn’t call the host for null', () => {
  const getTagsByParent = vi.fn(() => []);
  install({ getTagsByParent });
  QueryFilterHelper.getTagsByParent(null);
  expect(getTagsByParent).not.toHaveBeenCalled();
  QueryFilterHelper.getTagsByParent([]);
  expect(getTagsByParent).toHaveBeenCalledWith([]);
});

test('lists and tags compare by value, whether sortOrder is a number or a bigint', () => {
  // The lists are equal although one leaves out the third argument and the other passes 'write'.
  const list = FilterProject.createProject('p', 2, undefined, false, 2n ** 63n - 1n, false);
  const same = FilterProject.createProject('p', 2, 'write', false, 2n ** 63n - 1n, false);
  expect([list.equals(same), list.hashCode() === same.hashCode(), list.isShared()]).toEqual([true, true, true]);
  // As doubles, 2^63 - 1 and 2^63 - 2 are the same number, so this difference shows only if the
  // bigints are kept exact.
  same.setSortOrder(2n ** 63n - 2n);
  expect(list.equals(same)).toBe(false);

  const tag = FilterTag.createTag('a', undefined, 5);
  // 5 and 5n count as equal, so their hash codes must agree too.
  const equal = new FilterTag('a', null, 5n);
  expect([tag.equals(equal), tag.hashCode() === equal.hashCode()]).toEqual([true, true]);
  expect(new FilterTag('a', '', 5).getDisplayName()).toBe('a');
});

import { afterEach, expect, test, vi } from 'vitest';
import { FilterProject } from '#task/filter/filterInterface/data/FilterProject.ts';
import { FilterTag } from '#task/filter/filterInterface/data/FilterTag.ts';
import { QueryFilterHelper } from '#task/filter/filterInterface/QueryFilterHelper.ts';
import type { QueryFilterService } from '#task/filter/filterInterface/QueryFilterService.ts';

const install = (service: Partial<QueryFilterService>) => {
  QueryFilterHelper.queryFilterService = service as QueryFilterService;
};
afterEach(() => {
  QueryFilterHelper.queryFilterService = null;
});

test('without a host nothing is found and nothing switched on', () => {
  expect(QueryFilterHelper.getProjectBySid('p', false)).toBeNull();
  expect(QueryFilterHelper.getAllProjects()).toEqual([]);
  expect(QueryFilterHelper.isShowSubtask()).toBe(false);
  expect(QueryFilterHelper.getTagsShowListStatus()).toBe('hide');
  expect(QueryFilterHelper.getTaskQueryTablePrefix()).toBe('T');
});

test('an answer counts even when it is empty', () => {
  install({ getTaskQueryTablePrefix: () => '', getTagsShowListStatus: () => 'SHOW' });
  expect(QueryFilterHelper.getTaskQueryTablePrefix()).toBe('');
  expect(QueryFilterHelper.getTagsShowListStatus()).toBe('show');
});

test('tags come in their order, each name once', () => {
  const tags = [new FilterTag('x', null, 5), new FilterTag('x', null, 1), new FilterTag('y', null, 5n)];
  install({ getAllTags: () => [...tags, new FilterTag('z', null, -(2n ** 63n))] });
  expect(QueryFilterHelper.getAllSortedTags().map((tag) => `${tag.tagName}${tag.sortOrder}`)).toEqual([
    `z${-(2n ** 63n)}`,
    'x5',
    'y5',
  ]);
});

test('no names ask for no tags', () => {
  const getTagsByParent = vi.fn(() => []);
  install({ getTagsByParent });
  QueryFilterHelper.getTagsByParent(null);
  expect(getTagsByParent).not.toHaveBeenCalled();
  QueryFilterHelper.getTagsByParent([]);
  expect(getTagsByParent).toHaveBeenCalledWith([]);
});

test('lists and tags are equal by what they hold, whichever kind of number the host gives', () => {
  const list = FilterProject.createProject('p', 2, undefined, false, 2n ** 63n - 1n, false);
  const same = FilterProject.createProject('p', 2, 'write', false, 2n ** 63n - 1n, false);
  expect([list.equals(same), list.hashCode() === same.hashCode(), list.isShared()]).toEqual([true, true, true]);
  same.setSortOrder(2n ** 63n - 2n);
  expect(list.equals(same)).toBe(false);

  const tag = FilterTag.createTag('a', undefined, 5);
  const equal = new FilterTag('a', null, 5n);
  expect([tag.equals(equal), tag.hashCode() === equal.hashCode()]).toEqual([true, true]);
  expect(new FilterTag('a', '', 5).getDisplayName()).toBe('a');
});

import { FILTER_VERSION } from '#task/constant/vocabulary.ts';
import { Filter } from '../entity/Filter.ts';
import { getFilterConditionModelsByRule, parse } from './readRule.ts';
import { getUpgradeVersion } from './versions.ts';

/** The rule's text with the version that its conditions need. One that is too new to be read stays as it is. */
export function upgradeFilterRuleVersion(rule: string | null | undefined): string | null {
  if (!rule) return null;
  const { filterModel, isAdvanceRule } = parse(new Filter(null, rule));
  if (!filterModel || filterModel.getVersionN() > FILTER_VERSION) return rule;
  const version = getUpgradeVersion(getFilterConditionModelsByRule(rule, isAdvanceRule));
  return rule.replace(/"version":\s*\d+/g, `"version":${version}`);
}

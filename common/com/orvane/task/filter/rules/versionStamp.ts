import { FILTER_VERSION } from '#task/constant/vocabulary.ts';
import { Filter } from '../entity/Filter.ts';
import { getFilterConditionModelsByRule, parse } from './readRule.ts';
import { getUpgradeVersion } from './versions.ts';

/** Rewrites the rule's version to the one that its conditions need. A legacy or too new rule is returned unchanged. */
export function upgradeFilterRuleVersion(rule: string | null | undefined): string | null {
  if (!rule) return null;
  const { filterModel, isAdvanceRule } = parse(new Filter(null, rule));
  if (!filterModel || filterModel.getVersionN() > FILTER_VERSION) return rule;
  const version = getUpgradeVersion(getFilterConditionModelsByRule(rule, isAdvanceRule));
  return rule.replace(/"version":\s*\d+/g, `"version":${version}`);
}

export { type MatchResult, Regex, RegexOption } from './Regex.ts';

/*
 * Lets the page send a matrix rule to the shell through `window.external`, and styles the page
 * below its title bar.
 */
import type { MatrixRule } from '../messages.ts';
import { ask, tell } from './messages.ts';
import { contentStyle, onCommonReadyStateChange, onDOMContentLoaded } from './utils.ts';

Object.assign(window.external, {
  setDefaultMatrixRule: (rule: MatrixRule) => tell('set-matrix-rule', rule),
});
onDOMContentLoaded(false, false, ask('get-title-bar-tooltip'));
onCommonReadyStateChange(contentStyle('z-index: 0;'));

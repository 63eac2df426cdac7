import { ask } from './messages.ts';
import { contentStyle, onCommonReadyStateChange, onDOMContentLoaded } from './utils.ts';

// For pages that need nothing but a title bar.
onDOMContentLoaded(false, false, ask('get-title-bar-tooltip'));
onCommonReadyStateChange(contentStyle('overflow: auto;'));

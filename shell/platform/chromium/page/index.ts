export { installControls } from './controls.ts';
export { connectRelay } from './relay.ts';

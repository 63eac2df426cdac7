/*
 * Offers the page device details and log upload through `window.external`.
 */
import { ask, tell } from './messages.ts';
import { onCommonReadyStateChange, onDOMContentLoaded } from './utils.ts';

/**
 * Serialized once at load, so repeated calls return the same string.
 */
const device = JSON.stringify(ask('get-device-info'));
Object.assign(window.external, {
  getXDeviceInfoForTicket: () => device,
  uploadLogsForTicketWithID: (ticketId: string, note: unknown) => tell('upload-logs', ticketId, note),
});
onDOMContentLoaded(false, false, ask('get-title-bar-tooltip'));
onCommonReadyStateChange();

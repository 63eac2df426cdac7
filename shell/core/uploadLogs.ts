import { readFile } from 'node:fs/promises';
import { basename } from 'node:path';
import type { App } from '../App.ts';
import { isRealHost } from '../config/settings.ts';
import { request } from './http.ts';

/** Uploads the log files for a support ticket, one at a time, because together they can be hundreds of megabytes. */
export async function uploadLogs(app: App, ticketId: string, note: unknown): Promise<void> {
  const url = new URL(`/ticket/${ticketId}/log`, app.config.protocol + app.config.support_api_domain);
  if (!isRealHost(url)) throw new Error('There is no support service to send log files to');
  for (const file of [app.logger, app.httpClient, app.webLog].flatMap((logger) => logger.files())) {
    const form = new FormData();
    form.set('note', JSON.stringify(note ?? null));
    form.set('device', JSON.stringify(app.deviceInfo));
    form.set('log', new Blob([await readFile(file)]), basename(file));
    await request(app, url, { method: 'POST', body: form });
  }
}

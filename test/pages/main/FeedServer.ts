import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { onTestFinished } from 'vitest';

/** A calendar's text. Each event is given as its lines, separated by " | ". */
export function calendarText(events: string[], header = 'X-WR-CALNAME:Team'): string {
  const lines = events.flatMap((event) => ['BEGIN:VEVENT', ...event.split(' | '), 'END:VEVENT']);
  return ['BEGIN:VCALENDAR', 'VERSION:2.0', header, ...lines, 'END:VCALENDAR', ''].join('\r\n');
}

/** A loopback server for the current test. `answer` is a text or a handler, and can be replaced. */
export async function serveFeed(answer: string | RequestListener) {
  const server = createServer((request, response) => {
    feed.requestCount++;
    if (typeof feed.answer === 'string') response.end(feed.answer);
    else feed.answer(request, response);
  });
  // Parsing blocks this process, and an idle connection would then time out just before the next request.
  server.keepAliveTimeout = 0;
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  const stop = () => void server.close().closeAllConnections();
  onTestFinished(stop);
  const host = `127.0.0.1:${(server.address() as AddressInfo).port}`;
  const feed = { answer, host, url: `http://${host}/private/s3cret.ics`, requestCount: 0, stop };
  return feed;
}

/*
 * Checks notifications, the tray icon and the opening of the session bus against a private D-Bus
 * broker inside the test process. The broker's address replaces the session bus in the
 * environment, and the `desktop` connection plays the services on the other side: it records what
 * the program sends and emits the signals a real desktop would. Tests that need a missing, silent
 * or restarted bus change that address for their own duration, and long waits are skipped with
 * fake timers. The first test relies on no service having been started yet.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { connect, createServer, type Socket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { createBroker, defineInterface, type MessageBus, sessionBus } from 'dbus-native';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Notifications } from '../../../shell/platform/dbus/Notifications.ts';
import { openSessionBus } from '../../../shell/platform/dbus/sessionBus.ts';
import { Tray } from '../../../shell/platform/dbus/Tray.ts';
import { startNotificationService } from '../../notificationService.ts';

const broker = createBroker();
/** A second connection, which plays the desktop's services. */
let desktop: MessageBus;

beforeAll(async () => {
  // The address must be in the environment before `sessionBus` connects, or the tests would talk
  // to the developer's own desktop.
  process.env.DBUS_SESSION_BUS_ADDRESS = await new Promise<string>((resolve) =>
    broker.listen((_, address) => resolve(address)),
  );
  desktop = sessionBus({ plainValues: true });
});

afterAll(async () => {
  await desktop.close();
  broker.close();
});

/** Shared by the tests, since it must keep working after the bus and the service were missing. */
const notifications = new Notifications();
const show = (body: string) =>
  notifications.show({ title: '2024-02-29 10:00', body, icon: '/a b.png', clickLabel: 'Open', actions: ['Done'] });

/** The notification service, and what it has received. A test can replace its answers. */
const sent: Record<string, unknown>[] = [];
const closed: number[] = [];
/**
 * By default, the count of received notifications serves as the id, so the first gets 1 and the
 * second 2.
 */
const answers = {
  capabilities: async () => ['actions', 'body-markup'],
  id: (count: number): unknown => count,
};
const service = defineInterface({
  name: 'org.freedesktop.Notifications',
  methods: {
    GetCapabilities: { out: { names: 'as' }, handler: () => answers.capabilities() },
    Notify: {
      in: { app: 's', replaces: 'u', icon: 's', title: 's', body: 's', actions: 'as', hints: 'a{sv}', time: 'i' },
      out: { id: 'u' },
      // `push` returns the new length of `sent`, which is the count that `answers.id` expects.
      handler: (notification) => answers.id(sent.push(notification)),
    },
    CloseNotification: { in: { id: 'u' }, handler: ({ id }) => void closed.push(id) },
  },
  signals: { ActionInvoked: { args: { id: 'u', action: 's' } }, NotificationClosed: { args: { id: 'u', why: 'u' } } },
});

async function startService() {
  // The object is exported before the name is taken, so whoever sees the name can already call it.
  await desktop.export('/org/freedesktop/Notifications', service);
  await desktop.ownName(service.name);
  onTestFinished(() => void desktop.releaseName(service.name));
  // Emptying `sent` also makes the ids start at 1 again.
  sent.length = closed.length = 0;
}

test('without a bus or a service a notification fails', async () => {
  // First there is no bus at all, since nothing listens at this path. After the address is
  // restored, there is a bus but no service on it. The same `Notifications` object goes through
  // both and has to try again after the failed connection.
  vi.stubEnv('DBUS_SESSION_BUS_ADDRESS', 'unix:path=/nowhere');
  expect(await openSessionBus()).toBeUndefined();
  expect(await show('').shown).toBe(false);
  vi.unstubAllEnvs();
  expect(await show('').shown).toBe(false);
});

/** Replaces the session bus, during the test, by one that accepts connections and leaves them to `onConnection`. */
async function startBus(onConnection: (socket: Socket) => void) {
  const folder = mkdtempSync(join(tmpdir(), 'lumari-bus-'));
  // With `allowHalfOpen` this side stays open when the client ends its own, so a test can find out
  // whether the client has closed the connection completely.
  const bus = createServer({ allowHalfOpen: true }, onConnection);
  await new Promise<void>((resolve) => bus.listen(join(folder, 'socket'), resolve));
  vi.stubEnv('DBUS_SESSION_BUS_ADDRESS', `unix:path=${folder}/socket`);
  // Faked only once the server is listening. Just `setTimeout` is replaced, so sockets keep
  // working while a test skips waiting times.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
    bus.close(() => rmSync(folder, { recursive: true }));
  });
}

/**
 * The promise of the bus is passed on without waiting for it, so the icon can exist before the bus
 * has answered.
 */
const createIcon = async () => (await Tray.open(openSessionBus())).createIcon('/opt/lumari/icons/tray.png', () => {});

test('at login the tray icon waits for a busy bus, and counts as shown until there is an answer', async () => {
  // The path of the broker's socket has to be read before `startBus` replaces the address.
  const [, realBus] = /path=([^,]+)/.exec(process.env.DBUS_SESSION_BUS_ADDRESS ?? '') ?? [];
  const onConnection = vi.fn();
  await startBus(onConnection);
  const icon = await createIcon();
  await vi.waitFor(() => expect(onConnection).toHaveBeenCalled());
  await vi.advanceTimersByTimeAsync(30_000);
  expect(icon.isShown()).toBe(true);
  const [[client]] = onConnection.mock.calls;
  onTestFinished(() => client.destroy());
  // Only now is the waiting client connected to the real broker. What it has sent so far is still
  // buffered in the socket and is passed on first, so the interrupted connection simply goes on.
  client.pipe(connect(realBus)).pipe(client);
  // There is no panel.
  await vi.waitFor(() => expect(icon.isShown()).toBe(false));
});

test('a bus that never answers leaves no connection open', async () => {
  // Writing to a socket fails only if its other side has been closed completely.
  const onClosed = vi.fn();
  const onConnection = vi.fn((socket: Socket) => {
    // Reading has to continue for the end of the connection to be noticed. The late write then
    // fails if the client has closed both directions.
    socket.resume().on('error', onClosed);
    socket.on('end', () => socket.write('too late'));
  });
  await startBus(onConnection);
  const icon = await createIcon();
  await vi.waitFor(() => expect(onConnection).toHaveBeenCalled());
  // In the previous test the icon was still waiting after 30 seconds; after 60 it must have given
  // up.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(icon.isShown()).toBe(false);
  await vi.waitFor(() => expect(onClosed).toHaveBeenCalled());
});

test('a notification waits for a slow service, is sent as plain text, never expires, and reports its events', async () => {
  await startService();
  answers.capabilities = () => delay(1200, ['actions', 'body-markup']);
  // Later tests get a service without any capabilities, not the two from the start.
  onTestFinished(() => void (answers.capabilities = async () => []));
  const events: unknown[] = [];
  const showAndWatch = (body: string) => {
    const notification = show(body);
    for (const event of ['click', 'close'] as const) notification.on(event, () => events.push([body, event]));
    notification.onAction((index) => events.push([body, index]));
    return notification;
  };
  showAndWatch('<b>Anna</b> & Ben\0');
  // Closed before the service has assigned an id, so the request to close has to wait until the id
  // 2 is known.
  showAndWatch('second').close();
  // The capabilities alone take 1.2 seconds, more than the usual wait of one second.
  await vi.waitFor(() => expect(closed).toEqual([2]), 10_000);
  // Since the service announces markup, the body is escaped and its null character dropped. The
  // path becomes a URL with `%20` for the space. Actions are pairs of a key and a label: "default"
  // stands for the click, "0" for the first action. A time of 0 means that the notification
  // doesn't expire.
  expect(sent[0]).toMatchObject({
    icon: 'file:///a%20b.png',
    title: '2024-02-29 10:00',
    body: '&lt;b&gt;Anna&lt;/b&gt; &amp; Ben',
    actions: ['default', 'Open', '0', 'Done'],
    time: 0,
  });
  // Five signals lead to four events. The id 99 belongs to no notification of this client and must
  // be ignored.
  service.emit.ActionInvoked(1, 'default');
  service.emit.ActionInvoked(1, '0');
  service.emit.NotificationClosed(1, 2);
  service.emit.ActionInvoked(99, 'default');
  service.emit.NotificationClosed(2, 3);
  await vi.waitFor(() => expect(events).toHaveLength(4));
  expect(events).toEqual([
    ['<b>Anna</b> & Ben\0', 'click'],
    ['<b>Anna</b> & Ben\0', 0],
    ['<b>Anna</b> & Ben\0', 'close'],
    ['second', 'close'],
  ]);
});

test('after a restart of the service, ids of earlier notifications belong to other programs', async () => {
  await startService();
  const notification = show('before');
  const [onClick, onClose] = [vi.fn(), vi.fn()];
  notification.on('click', onClick);
  notification.on('close', onClose);
  expect(await notification.shown).toBe(true);
  // Giving up the name and taking it again looks like a restart of the service to the client.
  await desktop.releaseName(service.name);
  await desktop.ownName(service.name);
  service.emit.ActionInvoked(1, 'default');
  // The id 1 may belong to another program by now, so this mustn't send anything. "after" gets the
  // id 2, and `closed` must contain that one alone.
  notification.close();
  show('after').close();
  await vi.waitFor(() => expect(closed).toEqual([2]));
  // The old notification counts as closed by the restart, once, and the click that was signalled
  // for its former id isn't reported.
  expect([onClick.mock.calls.length, onClose.mock.calls.length]).toEqual([0, 1]);
});

test('notifications come again after a restart of the bus', async () => {
  const client = new Notifications();
  // Each round has a bus of its own at a new address. The same client must notice the end of the
  // first and connect to the second.
  for (const body of ['before', 'after']) {
    const session = await startNotificationService();
    vi.stubEnv('DBUS_SESSION_BUS_ADDRESS', session.busAddress);
    expect(await client.show({ title: '', body, clickLabel: '' }).shown).toBe(true);
    expect(session.showing()).toEqual([body]);
    await session.stop();
  }
  vi.unstubAllEnvs();
});

test('a notification that the service doesn’t answer is sent twice at most', async () => {
  await startService();
  let answerFirst = (_id: number) => {};
  // The executor runs at once, so `answerFirst` can settle this promise as soon as the line is
  // done.
  const first = new Promise<number>((resolve) => (answerFirst = resolve));
  const never = new Promise(() => {});
  // By order of arrival: the first is answered late, the second with the id 2, the third and
  // fourth never.
  answers.id = (count) => [first, 2, never, never][count - 1];
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const timeOut = async (count: number) => {
    // The notification must have arrived before the clock moves, since only then is the client
    // waiting for the answer.
    await vi.waitFor(() => expect(sent).toHaveLength(count));
    await vi.advanceTimersByTimeAsync(30_000);
  };

  const answeredLater = show('answered later');
  await timeOut(1);
  expect(await answeredLater.shown).toBe(true);
  // The second attempt is already showing under the id 2. When the first id turns up late, its
  // notification is a duplicate and has to be closed.
  answerFirst(1);
  await vi.waitFor(() => expect(closed).toEqual([1]));

  const neverAnswered = show('never answered');
  // Notifications 3 and 4 are the two attempts for this text. Even without any answer it counts as
  // shown.
  await timeOut(3);
  await timeOut(4);
  expect(await neverAnswered.shown).toBe(true);
});

test('the tray icon and menu are registered with every panel that starts, and shown only while one runs', async () => {
  const chosen: unknown[] = [];
  const connecting = openSessionBus();
  const bus = (await connecting) as MessageBus;
  const icon = (await Tray.open(connecting)).createIcon('/opt/lumari/icons/tray.png', (item) => chosen.push(item));
  icon.onClick(() => chosen.push('icon'));
  const items = [{ label: 'Open my_list' }, { separator: true }, { role: 'quit' as const, label: 'Quit' }];
  icon.setMenu(items);

  const registered: string[] = [];
  let hasPanel = false;
  const waitUntilShown = (shown: boolean) => vi.waitFor(() => expect(icon.isShown()).toBe(shown));
  // The property reads `hasPanel`, so the tests change that variable before they emit the matching
  // signal; both then say the same.
  const watcher = defineInterface({
    name: 'org.kde.StatusNotifierWatcher',
    methods: {
      RegisterStatusNotifierItem: { in: { service: 's' }, handler: ({ service }) => void registered.push(service) },
    },
    properties: { IsStatusNotifierHostRegistered: { type: 'b', access: 'read', get: () => hasPanel } },
    signals: { StatusNotifierHostRegistered: {}, StatusNotifierHostUnregistered: {} },
  });
  await desktop.export('/StatusNotifierWatcher', watcher);
  const name = await desktop.ownName(watcher.name);
  // The icon registers under the unique name of its connection. A watcher without a panel isn't
  // enough for it to be shown, as the next line checks.
  await vi.waitFor(() => expect(registered).toEqual([bus.name]));
  await waitUntilShown(false);
  hasPanel = true;
  watcher.emit.StatusNotifierHostRegistered();
  await waitUntilShown(true);
  hasPanel = false;
  watcher.emit.StatusNotifierHostUnregistered();
  await waitUntilShown(false);
  hasPanel = true;
  watcher.emit.StatusNotifierHostRegistered();
  await waitUntilShown(true);

  const item = await desktop.proxy(registered[0], '/StatusNotifierItem');
  // The path of the icon is split into a folder and a name without extension.
  expect(await item.$props.$all()).toMatchObject({ IconName: 'tray', IconThemePath: '/opt/lumari/icons' });
  await item.Activate(0, 0);
  const menu = await desktop.proxy(registered[0], '/MenuBar');
  const [, [, , layout]] = await menu.GetLayout(0, -1, []);
  // The ids follow the order of the items, counting the separator. The underscore is doubled
  // because a single one would mark an access key in such menus.
  expect(layout).toEqual([
    [1, { label: 'Open my__list', enabled: true }, []],
    [2, { type: 'separator' }, []],
    [3, { label: 'Quit', enabled: true }, []],
  ]);
  // The id 3 leads back to the third item, and the listener gets the very item that was set.
  await menu.Event(3, 'clicked', ['s', ''], 0);
  expect(chosen).toEqual(['icon', items[2]]);

  // Without the watcher the icon is hidden. When the name returns, the icon has to register again,
  // and it is shown at once, since `hasPanel` is still true.
  await name.release();
  await waitUntilShown(false);
  await desktop.ownName(watcher.name);
  await vi.waitFor(() => expect(registered).toHaveLength(2));
  await waitUntilShown(true);

  // The ordinary case: whether there is a panel is settled before the program starts.
  for (const [index, shown] of [true, false].entries()) {
    hasPanel = shown;
    const next = await createIcon();
    // Two registrations came from the first icon, so the new ones are expected as the third and
    // the fourth.
    await vi.waitFor(() => expect(registered).toHaveLength(3 + index));
    // Once this has been answered, the icon has received all earlier answers.
    await desktop.proxy(registered[2 + index], '/StatusNotifierItem');
    expect(next.isShown()).toBe(shown);
  }
  // Losing the bus must hide the first icon too, although the watcher is still running.
  await bus.close();
  await waitUntilShown(false);
});

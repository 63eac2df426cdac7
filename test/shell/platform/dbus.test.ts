import { mkdtempSync } from 'node:fs';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { createBroker, defineInterface, type MessageBus, sessionBus } from 'dbus-native';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Notifications } from '../../../shell/platform/dbus/Notifications.ts';
import { openSessionBus } from '../../../shell/platform/dbus/sessionBus.ts';
import { Tray } from '../../../shell/platform/dbus/Tray.ts';

const broker = createBroker();
let bus: MessageBus;
/** A second connection, which plays the desktop's services. */
let desktop: MessageBus;

beforeAll(async () => {
  process.env.DBUS_SESSION_BUS_ADDRESS = await new Promise<string>((resolve) =>
    broker.listen((_, address) => resolve(address)),
  );
  desktop = sessionBus({ plainValues: true });
  bus = (await openSessionBus()) as MessageBus;
});

afterAll(async () => {
  await Promise.all([bus.close(), desktop.close()]);
  broker.close();
});

/** Shared by the tests, since it must keep working after the bus and the service were missing. */
const notifications = new Notifications();

test('without a bus or a service there is no tray, and a notification fails', async () => {
  const show = () => notifications.show({ title: '', body: '', clickLabel: '' }).shown;
  vi.stubEnv('DBUS_SESSION_BUS_ADDRESS', 'unix:path=/nowhere');
  expect(await openSessionBus()).toBeUndefined();
  expect(await show()).toBe(false);
  vi.unstubAllEnvs();
  expect(await Tray.find(bus)).toBeUndefined();
  expect(await show()).toBe(false);
});

test('a bus that never answers leaves no connection open', async () => {
  const isClosed = vi.fn();
  const silentBus = createServer((socket) => socket.resume().on('close', isClosed));
  const path = join(mkdtempSync(join(tmpdir(), 'lumari-bus-')), 'socket');
  await new Promise<void>((resolve) => silentBus.listen(path, resolve));
  onTestFinished(() => void silentBus.close());
  vi.stubEnv('DBUS_SESSION_BUS_ADDRESS', `unix:path=${path}`);
  expect(await openSessionBus()).toBeUndefined();
  vi.unstubAllEnvs();
  await vi.waitFor(() => expect(isClosed).toHaveBeenCalled());
});

test('a notification waits for a slow service, escapes markup, never expires, and reports its events', async () => {
  const shown: Record<string, unknown>[] = [];
  const closed: number[] = [];
  const service = defineInterface({
    name: 'org.freedesktop.Notifications',
    methods: {
      GetCapabilities: { out: { names: 'as' }, handler: () => delay(1200, ['actions', 'body-markup']) },
      Notify: {
        in: { app: 's', replaces: 'u', icon: 's', title: 's', body: 's', actions: 'as', hints: 'a{sv}', time: 'i' },
        out: { id: 'u' },
        handler: (notification) => shown.push(notification) + 6,
      },
      CloseNotification: { in: { id: 'u' }, handler: ({ id }) => void closed.push(id) },
    },
    signals: { ActionInvoked: { args: { id: 'u', action: 's' } }, NotificationClosed: { args: { id: 'u', why: 'u' } } },
  });
  await desktop.export('/org/freedesktop/Notifications', service);
  await desktop.ownName('org.freedesktop.Notifications');

  const events: unknown[] = [];
  const show = (body: string) => {
    const title = '2024-02-29 10:00';
    const notification = notifications.show({ title, body, icon: '/a b.png', clickLabel: 'Open', actions: ['Done'] });
    for (const event of ['click', 'close'] as const) notification.on(event, () => events.push([body, event]));
    notification.onAction((index) => events.push([body, index]));
    return notification;
  };
  show('<b>Anna</b> & Ben');
  show('second').close();
  await vi.waitFor(() => expect(closed).toEqual([8]), 10_000);
  expect(shown[0]).toMatchObject({
    icon: 'file:///a%20b.png',
    title: '2024-02-29 10:00',
    body: '&lt;b&gt;Anna&lt;/b&gt; &amp; Ben',
    actions: ['default', 'Open', '0', 'Done'],
    time: 0,
  });
  service.emit.ActionInvoked(7, 'default');
  service.emit.ActionInvoked(7, '0');
  service.emit.NotificationClosed(7, 2);
  service.emit.ActionInvoked(99, 'default');
  service.emit.NotificationClosed(8, 3);
  await vi.waitFor(() => expect(events).toHaveLength(4));
  expect(events).toEqual([
    ['<b>Anna</b> & Ben', 'click'],
    ['<b>Anna</b> & Ben', 0],
    ['<b>Anna</b> & Ben', 'close'],
    ['second', 'close'],
  ]);
});

test('the tray icon and menu are exported, and registered again after a panel restart', async () => {
  const registered: string[] = [];
  const watcher = defineInterface({
    name: 'org.kde.StatusNotifierWatcher',
    methods: {
      RegisterStatusNotifierItem: { in: { service: 's' }, handler: ({ service }) => void registered.push(service) },
    },
  });
  await desktop.export('/StatusNotifierWatcher', watcher);
  const name = await desktop.ownName(watcher.name);

  const chosen: unknown[] = [];
  const icon = (await Tray.find(bus))?.createIcon('/opt/lumari/icons/tray.png', (item) => chosen.push(item));
  icon?.onClick(() => chosen.push('icon'));
  const items = [{ label: 'Open my_list' }, { separator: true }, { role: 'quit' as const, label: 'Quit' }];
  icon?.setMenu(items);
  await vi.waitFor(() => expect(registered).toEqual([bus.name]));

  const item = await desktop.proxy(registered[0], '/StatusNotifierItem');
  expect(await item.$props.$all()).toMatchObject({ IconName: 'tray', IconThemePath: '/opt/lumari/icons' });
  await item.Activate(0, 0);
  const menu = await desktop.proxy(registered[0], '/MenuBar');
  const [, [, , layout]] = await menu.GetLayout(0, -1, []);
  expect(layout).toEqual([
    [1, { label: 'Open my__list', enabled: true }, []],
    [2, { type: 'separator' }, []],
    [3, { label: 'Quit', enabled: true }, []],
  ]);
  await menu.Event(3, 'clicked', ['s', ''], 0);
  expect(chosen).toEqual(['icon', items[2]]);

  await name.release();
  await desktop.ownName(watcher.name);
  await vi.waitFor(() => expect(registered).toHaveLength(2));
});

import { chmodSync } from 'node:fs';
import { dirname } from 'node:path';
import { createBroker, defineInterface, sessionBus } from 'dbus-native';

/** A desktop session that shows notifications. `showing` lists the texts of those that haven't been closed. */
export async function startNotificationService() {
  // The program may run as another user than the tests, which a bus refuses by default.
  const broker = createBroker({ authorize: () => true });
  const busAddress = await new Promise<string>((resolve) => broker.listen((_, address) => resolve(address)));
  const socket = busAddress.replace(/^unix:path=|,.*$/g, '');
  for (const path of [dirname(socket), socket]) chmodSync(path, 0o777);
  const bus = sessionBus({ busAddress, plainValues: true });
  const stop = () => bus.close().then(() => void broker.close());
  const bodies: (string | null)[] = [];
  const service = defineInterface({
    name: 'org.freedesktop.Notifications',
    methods: {
      GetCapabilities: { out: { names: 'as' }, handler: () => [] },
      Notify: {
        in: { app: 's', replaces: 'u', icon: 's', title: 's', body: 's', actions: 'as', hints: 'a{sv}', time: 'i' },
        out: { id: 'u' },
        handler: ({ body }) => bodies.push(String(body)),
      },
      CloseNotification: { in: { id: 'u' }, handler: ({ id }) => void (bodies[Number(id) - 1] = null) },
    },
  });
  await bus.export('/org/freedesktop/Notifications', service);
  const comeUp = () => bus.ownName('org.freedesktop.Notifications');
  const name = await comeUp();
  return {
    busAddress,
    stop,
    comeUp,
    goDown: () => name.release(),
    showing: () => bodies.filter((body) => body !== null),
  };
}

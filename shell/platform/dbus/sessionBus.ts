import type { MessageBus } from 'dbus-native';

/** How long the bus may take to answer at first. At login, when many programs start at once, it can be many seconds. */
const CONNECT_TIMEOUT_MS = 60_000;

/** Connects to the D-Bus session bus. Resolves to undefined if there is none or it doesn't respond. */
export async function openSessionBus(): Promise<MessageBus | undefined> {
  if (!process.env.DBUS_SESSION_BUS_ADDRESS) return undefined;
  let bus: MessageBus | undefined;
  try {
    const { sessionBus } = await import('dbus-native');
    // There is no default timeout, because dbus-native throws an uncaught exception if its own first call times out.
    bus = sessionBus({ plainValues: true });
    bus.connection.on('error', () => {});
    await bus.invokeDbus({ member: 'GetId' }, { timeout: CONNECT_TIMEOUT_MS });
    return bus;
  } catch {
    // `end` would keep the socket open until the bus closes its side too.
    bus?.connection.stream.destroy();
    return undefined;
  }
}

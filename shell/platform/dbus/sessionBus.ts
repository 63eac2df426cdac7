import type { MessageBus } from 'dbus-native';

/** How long the bus may take to answer at first. It is short so that it can't delay the program's start for long. */
const CONNECT_TIMEOUT_MS = 1000;

/**
 * The default timeout of later calls. It must be longer, because dbus-native makes a call of its own first, and throws
 * an uncaught exception if that one times out.
 */
const CALL_TIMEOUT_MS = 2000;

/** Connects to the D-Bus session bus. Resolves to undefined if there is none or it doesn't respond. */
export async function openSessionBus(): Promise<MessageBus | undefined> {
  if (!process.env.DBUS_SESSION_BUS_ADDRESS) return undefined;
  let bus: MessageBus | undefined;
  try {
    const { sessionBus } = await import('dbus-native');
    bus = sessionBus({ plainValues: true, timeout: CALL_TIMEOUT_MS });
    bus.connection.on('error', () => {});
    await bus.invokeDbus({ member: 'GetId' }, { timeout: CONNECT_TIMEOUT_MS });
    return bus;
  } catch {
    // `end` would keep the socket open until the bus closes its side too.
    bus?.connection.stream.destroy();
    return undefined;
  }
}

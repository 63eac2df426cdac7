import type { MessageBus } from 'dbus-native';

/** Milliseconds for an answer of the desktop. It must not hold up the program's start. */
const PATIENCE = 1000;

/** The line between the desktop's programs. Nothing where the session has none, or it doesn't answer. */
export async function openSessionBus(): Promise<MessageBus | undefined> {
  if (!process.env.DBUS_SESSION_BUS_ADDRESS) return undefined;
  try {
    const { sessionBus } = await import('dbus-native');
    const bus = sessionBus({ plainValues: true, timeout: PATIENCE });
    bus.connection.on('error', () => {});
    await bus.invokeDbus({ member: 'GetId' });
    return bus;
  } catch {
    return undefined;
  }
}

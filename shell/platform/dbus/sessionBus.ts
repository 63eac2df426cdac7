import type { MessageBus } from 'dbus-native';

/** The timeout of D-Bus calls. It is short so that an unresponsive desktop can't delay the start for long. */
const CALL_TIMEOUT_MS = 1000;

/** Connects to the D-Bus session bus. Resolves to undefined if there is none or it doesn't respond. */
export async function openSessionBus(): Promise<MessageBus | undefined> {
  if (!process.env.DBUS_SESSION_BUS_ADDRESS) return undefined;
  let bus: MessageBus | undefined;
  try {
    const { sessionBus } = await import('dbus-native');
    bus = sessionBus({ plainValues: true, timeout: CALL_TIMEOUT_MS });
    bus.connection.on('error', () => {});
    await bus.invokeDbus({ member: 'GetId' });
    return bus;
  } catch {
    bus?.connection.end();
    return undefined;
  }
}

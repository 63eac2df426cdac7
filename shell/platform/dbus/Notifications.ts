import { pathToFileURL } from 'node:url';
import type { MessageBus } from 'dbus-native';
import type { NotificationOptions, ShownNotification } from '../DesktopPlatform.ts';
import { Listeners } from '../Listeners.ts';
import { openSessionBus } from './sessionBus.ts';

const service = {
  destination: 'org.freedesktop.Notifications',
  path: '/org/freedesktop/Notifications',
  interface: 'org.freedesktop.Notifications',
};

/** How long the service may take to answer a call. During a login it can be busy or still starting for many seconds. */
const ANSWER_TIMEOUT_MS = 20_000;

/**
 * A client of the desktop's D-Bus notification service. At login the service may start after this program, and both the
 * service and the bus can restart, so they are looked for whenever there is something to show.
 */
export class Notifications {
  /** The open notifications, by the id that the service assigned. */
  readonly #shown = new Map<number, Notification>();
  #bus?: Promise<MessageBus>;

  show(options: NotificationOptions): ShownNotification {
    const notification: Notification = new Notification(this.#notify(options), async (id) => {
      // The id may belong to another program's notification by now.
      if (this.#shown.get(id) === notification) await this.#close(id);
    });
    notification.id.then(
      (id) => this.#shown.set(id, notification),
      () => {},
    );
    return notification;
  }

  /**
   * Resolves to the id that the service assigns. If the service answers other calls but not this one, it may or may not
   * have shown the notification. It is sent once more then, and if that isn't answered either, the id is 0.
   */
  async #notify(options: NotificationOptions, isSecondTry = false): Promise<number> {
    const bus = await (this.#bus ??= this.#connect().catch((error) => {
      this.#bus = undefined;
      throw error;
    }));
    const getCapabilities = { ...service, member: 'GetCapabilities' };
    const capabilities = await bus.invoke<string[]>(getCapabilities, { timeout: ANSWER_TIMEOUT_MS });
    const answer = bus.invoke<number>(notifyCall(options, capabilities), { timeout: 0 });
    const timeout = new Promise<number>((resolve) => setTimeout(resolve, ANSWER_TIMEOUT_MS, 0).unref());
    const id = await Promise.race([answer, timeout]);
    if (id !== 0 || isSecondTry) return id;
    // The first notification may still appear, beside the second one.
    answer.then((lateId) => this.#close(lateId)).catch(() => {});
    return this.#notify(options, true);
  }

  async #close(id: number): Promise<void> {
    await (await this.#bus)?.invoke({ ...service, member: 'CloseNotification', signature: 'u', body: [id] });
  }

  /** After a restart the service uses the same ids again, for the notifications of any program. */
  #forgetAll(): void {
    const notifications = [...this.#shown.values()];
    this.#shown.clear();
    for (const notification of notifications) notification.closed.emit();
  }

  async #connect(): Promise<MessageBus> {
    const bus = await openSessionBus();
    if (!bus) throw new Error('There is no session bus.');
    bus.connection.on('close', () => {
      this.#bus = undefined;
      this.#forgetAll();
    });
    const nameOwnerChanged = bus.mangle('/org/freedesktop/DBus', 'org.freedesktop.DBus', 'NameOwnerChanged');
    bus.signals.on(nameOwnerChanged, () => this.#forgetAll());
    const onSignal = (signal: string, handler: (args: [id: number, action: string]) => void) =>
      bus.signals.on(bus.mangle(service.path, service.interface, signal), handler);
    onSignal('ActionInvoked', ([id, action]) => {
      const notification = this.#shown.get(id);
      if (action === 'default') notification?.clicked.emit();
      else notification?.actionChosen.emit(Number(action));
    });
    onSignal('NotificationClosed', ([id]) => {
      const notification = this.#shown.get(id);
      this.#shown.delete(id);
      notification?.closed.emit();
    });
    // The bus handles messages in order, so these needn't be awaited.
    bus.addMatch(`type='signal',interface='${service.interface}',path='${service.path}'`);
    bus.addMatch(`type='signal',sender='org.freedesktop.DBus',member='NameOwnerChanged',arg0='${service.destination}'`);
    return bus;
  }
}

class Notification implements ShownNotification {
  readonly shown: Promise<boolean>;
  readonly clicked = new Listeners<[]>();
  readonly closed = new Listeners<[]>();
  readonly actionChosen = new Listeners<[index: number]>();

  constructor(
    readonly id: Promise<number>,
    private readonly remove: (id: number) => Promise<void>,
  ) {
    this.shown = id.then(
      () => true,
      () => false,
    );
  }

  on(event: 'click' | 'close', listener: () => void) {
    ({ click: this.clicked, close: this.closed })[event].add(listener);
  }

  onAction(listener: (index: number) => void) {
    this.actionChosen.add(listener);
  }

  close() {
    this.id.then(this.remove).catch(() => {});
  }
}

function notifyCall(options: NotificationOptions, capabilities: readonly string[]) {
  const { title, body, icon, clickLabel, actions = [] } = options;
  // D-Bus strings can't contain a NUL character, which some programs append to copied text.
  const plainText = body.replaceAll('\0', '');
  const text = capabilities.includes('body-markup') ? escapeMarkup(plainText) : plainText;
  const buttons = actions.flatMap((label, index) => [String(index), label]);
  const choices = capabilities.includes('actions') ? ['default', clickLabel, ...buttons] : [];
  const iconUrl = icon ? pathToFileURL(icon).href : '';
  // The last argument is the timeout. 0 means that the notification never expires.
  const args = ['Lumari', 0, iconUrl, title, text, choices, {}, 0];
  return { ...service, member: 'Notify', signature: 'susssasa{sv}i', body: args };
}

const escapeMarkup = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;');

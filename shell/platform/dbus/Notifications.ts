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

/**
 * The bus may have to start the service first, and after a timeout the notification could still appear. The bus itself
 * answers with an error if the service doesn't start or dies.
 */
const NO_TIMEOUT = { timeout: 0 };

/**
 * A client of the desktop's D-Bus notification service. At login the service may start after this program, so it is
 * looked for whenever there is something to show.
 */
export class Notifications {
  /** The open notifications, by the id that the service assigned. */
  readonly #shown = new Map<number, Notification>();
  #bus?: Promise<MessageBus>;

  show(options: NotificationOptions): ShownNotification {
    const id = this.#notify(options);
    const notification = new Notification(id, (id) => this.#close(id));
    id.then(
      (id) => this.#shown.set(id, notification),
      () => {},
    );
    return notification;
  }

  /** Resolves to the notification's id. */
  async #notify({ title, body, icon, clickLabel, actions = [] }: NotificationOptions): Promise<number> {
    const bus = await (this.#bus ??= this.#connect().catch((error) => {
      this.#bus = undefined;
      throw error;
    }));
    const capabilities = await bus.invoke<string[]>({ ...service, member: 'GetCapabilities' }, NO_TIMEOUT);
    const text = capabilities.includes('body-markup') ? escapeMarkup(body) : body;
    const buttons = actions.flatMap((label, index) => [String(index), label]);
    const choices = capabilities.includes('actions') ? ['default', clickLabel, ...buttons] : [];
    const iconUrl = icon ? pathToFileURL(icon).href : '';
    // The last argument is the timeout. 0 means that the notification never expires.
    const args = ['Lumari', 0, iconUrl, title, text, choices, {}, 0];
    return bus.invoke<number>({ ...service, member: 'Notify', signature: 'susssasa{sv}i', body: args }, NO_TIMEOUT);
  }

  async #close(id: number): Promise<void> {
    await (await this.#bus)?.invoke({ ...service, member: 'CloseNotification', signature: 'u', body: [id] });
  }

  async #connect(): Promise<MessageBus> {
    const bus = await openSessionBus();
    if (!bus) throw new Error('There is no session bus.');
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
    await bus.addMatch(`type='signal',interface='${service.interface}',path='${service.path}'`);
    return bus;
  }
}

class Notification implements ShownNotification {
  readonly shown: Promise<boolean>;
  readonly clicked = new Listeners<[]>();
  readonly closed = new Listeners<[]>();
  readonly actionChosen = new Listeners<[index: number]>();

  constructor(
    private readonly id: Promise<number>,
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

const escapeMarkup = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;');

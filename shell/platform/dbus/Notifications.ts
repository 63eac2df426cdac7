import { pathToFileURL } from 'node:url';
import type { MessageBus } from 'dbus-native';
import type { NotificationOptions, ShownNotification } from '../DesktopPlatform.ts';
import { Listeners } from '../Listeners.ts';

const service = {
  destination: 'org.freedesktop.Notifications',
  path: '/org/freedesktop/Notifications',
  interface: 'org.freedesktop.Notifications',
};

/** A client of the desktop's D-Bus notification service. */
export class Notifications {
  /** The open notifications, by the id that the service assigned. */
  readonly #shown = new Map<number, Notification>();

  private constructor(
    private readonly bus: MessageBus,
    private readonly capabilities: string[],
  ) {
    const onSignal = (signal: string, handler: (notification: Notification, detail: unknown) => void) =>
      bus.signals.on(bus.mangle(service.path, service.interface, signal), ([id, detail]: [number, unknown]) => {
        const notification = this.#shown.get(id);
        if (notification) handler(notification, detail);
      });
    onSignal('ActionInvoked', (notification, action) => {
      if (action === 'default') notification.clicked.emit();
      else notification.actionChosen.emit(Number(action));
    });
    onSignal('NotificationClosed', (notification) => {
      this.#shown.delete(notification.id ?? 0);
      notification.closed.emit();
    });
  }

  /** Resolves to undefined if there is no notification service. */
  static async find(bus: MessageBus): Promise<Notifications | undefined> {
    try {
      await bus.addMatch(`type='signal',interface='${service.interface}',path='${service.path}'`);
      return new Notifications(bus, await bus.invoke({ ...service, member: 'GetCapabilities' }));
    } catch {
      return undefined;
    }
  }

  show({ title, body, icon, actions = [] }: NotificationOptions): ShownNotification {
    const notification = new Notification((id) => {
      this.bus.invoke({ ...service, member: 'CloseNotification', signature: 'u', body: [id] }).then(null, () => {});
    });
    const text = this.capabilities.includes('body-markup') ? escapeMarkup(body) : body;
    const buttons = actions.flatMap((label, index) => [String(index), label]);
    const choices = this.capabilities.includes('actions') ? ['default', '', ...buttons] : [];
    const iconUrl = icon ? pathToFileURL(icon).href : '';
    // The last argument is the timeout. 0 means that the notification never expires.
    const args = ['Lumari', 0, iconUrl, title, text, choices, {}, 0];
    this.bus.invoke<number>({ ...service, member: 'Notify', signature: 'susssasa{sv}i', body: args }).then(
      (id) => {
        this.#shown.set(id, notification);
        notification.markShown(id);
      },
      () => notification.closed.emit(),
    );
    return notification;
  }
}

class Notification implements ShownNotification {
  id?: number;
  readonly clicked = new Listeners<[]>();
  readonly closed = new Listeners<[]>();
  readonly actionChosen = new Listeners<[index: number]>();
  readonly #shown = new Listeners<[]>();
  #isCloseRequested = false;

  constructor(private readonly remove: (id: number) => void) {}

  on(event: 'show' | 'click' | 'close', listener: () => void) {
    ({ show: this.#shown, click: this.clicked, close: this.closed })[event].add(listener);
  }

  onAction(listener: (index: number) => void) {
    this.actionChosen.add(listener);
  }

  markShown(id: number) {
    this.id = id;
    this.#shown.emit();
    if (this.#isCloseRequested) this.remove(id);
  }

  close() {
    this.#isCloseRequested = true;
    if (this.id !== undefined) this.remove(this.id);
  }
}

const escapeMarkup = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;');

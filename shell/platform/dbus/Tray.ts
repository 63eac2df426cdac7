import { basename, dirname, extname } from 'node:path';
import type { MessageBus } from 'dbus-native';
import type { MenuItem, TrayIcon } from '../DesktopPlatform.ts';
import { Listeners } from '../Listeners.ts';

const watcher = {
  destination: 'org.kde.StatusNotifierWatcher',
  path: '/StatusNotifierWatcher',
  interface: 'org.kde.StatusNotifierWatcher',
};
const ITEM_PATH = '/StatusNotifierItem';
const MENU_PATH = '/MenuBar';

/** The system tray, through the StatusNotifierItem protocol: the desktop reads the icon and menu from us over D-Bus. */
export class Tray {
  /** True until the desktop has answered, so that closing the window earlier doesn't end the reminders. */
  #hasPanel = true;

  private constructor(
    private readonly bus: Promise<MessageBus | undefined>,
    private readonly dbus: typeof import('dbus-native'),
  ) {}

  /** Resolves without waiting for the bus, which can take many seconds to answer at login. */
  static async open(bus: Promise<MessageBus | undefined>): Promise<Tray> {
    return new Tray(bus, await import('dbus-native'));
  }

  createIcon(icon: string, choose: (item: MenuItem) => void): TrayIcon {
    const { dbus } = this;
    const clicked = new Listeners<[]>();
    const rightClicked = new Listeners<[]>();
    const menu = new TrayMenu(dbus, choose);
    const readOnly = (type: string, value: unknown) => ({ type, access: 'read' as const, value });
    const position = { x: 'i', y: 'i' };
    const item = dbus.defineInterface({
      name: 'org.kde.StatusNotifierItem',
      properties: {
        Category: readOnly('s', 'ApplicationStatus'),
        Id: readOnly('s', 'lumari'),
        Title: readOnly('s', 'Lumari'),
        Status: readOnly('s', 'Active'),
        // The desktop looks the icon up by name, in its theme and in `IconThemePath`.
        IconName: readOnly('s', basename(icon, extname(icon))),
        IconThemePath: readOnly('s', dirname(icon)),
        ToolTip: readOnly('(sa(iiay)ss)', ['', [], 'Lumari', '']),
        ItemIsMenu: readOnly('b', false),
        Menu: readOnly('o', MENU_PATH),
      },
      methods: {
        Activate: { in: position, handler: () => clicked.emit() },
        SecondaryActivate: { in: position, handler: () => clicked.emit() },
        ContextMenu: { in: position, handler: () => rightClicked.emit() },
        Scroll: { in: { delta: 'i', orientation: 's' }, handler: () => {} },
      },
      signals: { NewIcon: {}, NewTitle: {}, NewToolTip: {}, NewStatus: { args: { status: 's' } } },
    });
    this.#show(item, menu).catch(() => {
      this.#hasPanel = false;
    });
    return {
      isShown: () => this.#hasPanel,
      setMenu: (items) => menu.set(items),
      onClick: (listener) => clicked.add(listener),
      onRightClick: (listener) => rightClicked.add(listener),
      // The desktop shows the menu by itself.
      popUpMenu: () => {},
    };
  }

  async #show(item: import('dbus-native').DefinedInterface, menu: TrayMenu) {
    const bus = await this.bus;
    if (!bus) throw new Error('There is no session bus.');
    bus.connection.on('close', () => {
      this.#hasPanel = false;
    });
    await bus.export(ITEM_PATH, item);
    await bus.export(MENU_PATH, menu.definition);
    const registration = { ...watcher, member: 'RegisterStatusNotifierItem', signature: 's' };
    const register = () => bus.invoke({ ...registration, body: [bus.name] }).then(null, () => {});
    const findPanel = () => this.#findPanel(bus);
    // The panel may start after this program, and a restarted one has lost all registrations.
    const matchRule = "type='signal',sender='org.freedesktop.DBus',member='NameOwnerChanged'";
    bus.signals.on(bus.mangle('/org/freedesktop/DBus', 'org.freedesktop.DBus', 'NameOwnerChanged'), ([, , owner]) => {
      if (owner) register();
      findPanel();
    });
    await bus.addMatch(`${matchRule},arg0='${watcher.destination}'`);
    for (const member of ['StatusNotifierHostRegistered', 'StatusNotifierHostUnregistered']) {
      bus.signals.on(bus.mangle(watcher.path, watcher.interface, member), findPanel);
      await bus.addMatch(`type='signal',interface='${watcher.interface}',member='${member}'`);
    }
    findPanel();
    register();
  }

  /** The watcher only keeps a list of icons, and can outlive the panel that shows them. So ask it whether there is one. */
  async #findPanel(bus: MessageBus) {
    const body = [watcher.interface, 'IsStatusNotifierHostRegistered'];
    const request = { ...watcher, interface: 'org.freedesktop.DBus.Properties', member: 'Get', signature: 'ss', body };
    // At login the panel may be too busy to answer soon.
    this.#hasPanel = await bus.invoke<boolean>(request, { timeout: 0 }).then(null, () => false);
  }
}

/** The tray menu, exported through the dbusmenu protocol. Item ids start at 1; 0 is the menu itself. */
class TrayMenu {
  readonly definition: import('dbus-native').DefinedInterface;
  #items: MenuItem[] = [];
  #revision = 1;

  constructor(
    private readonly dbus: typeof import('dbus-native'),
    choose: (item: MenuItem) => void,
  ) {
    const onEvent = (id: number, event: string) => {
      const item = this.#items[id - 1];
      if (event === 'clicked' && item) choose(item);
    };
    this.definition = dbus.defineInterface({
      name: 'com.canonical.dbusmenu',
      properties: {
        Version: { type: 'u', access: 'read', value: 3 },
        Status: { type: 's', access: 'read', value: 'normal' },
        TextDirection: { type: 's', access: 'read', value: 'ltr' },
        IconThemePath: { type: 'as', access: 'read', value: [] },
      },
      methods: {
        GetLayout: {
          in: { parent: 'i', depth: 'i', names: 'as' },
          out: { revision: 'u', layout: '(ia{sv}av)' },
          handler: ({ parent }) => ({ revision: this.#revision, layout: this.#layout(parent) }),
        },
        GetGroupProperties: {
          in: { ids: 'ai', names: 'as' },
          out: { properties: 'a(ia{sv})' },
          handler: ({ ids }) => (ids as number[]).map((id) => [id, this.#properties(id)]),
        },
        Event: {
          in: { id: 'i', event: 's', data: 'v', time: 'u' },
          handler: ({ id, event }) => onEvent(id, event),
        },
        EventGroup: {
          in: { events: 'a(isvu)' },
          out: { unknown: 'ai' },
          handler: ({ events }) => {
            for (const [id, event] of events) onEvent(id, event);
            return [];
          },
        },
        AboutToShow: { in: { id: 'i' }, out: { changed: 'b' }, handler: () => false },
        AboutToShowGroup: {
          in: { ids: 'ai' },
          out: { changed: 'ai', unknown: 'ai' },
          handler: () => ({ changed: [], unknown: [] }),
        },
      },
      signals: { LayoutUpdated: { args: { revision: 'u', parent: 'i' } } },
    });
  }

  set(items: MenuItem[]) {
    this.#items = items;
    this.#revision++;
    try {
      this.definition.emit.LayoutUpdated(this.#revision, 0);
    } catch {
      // The menu isn't exported yet, so there is no client to notify.
    }
  }

  #layout(parent: number) {
    const { Variant } = this.dbus;
    const item = (_: MenuItem, index: number) => [index + 1, this.#properties(index + 1), []];
    const items = parent === 0 ? this.#items.map(item) : [];
    return [parent, this.#properties(parent), items.map((item) => new Variant('(ia{sv}av)', item))];
  }

  #properties(id: number) {
    const { Variant } = this.dbus;
    if (id === 0) return { 'children-display': new Variant('s', 'submenu') };
    const { label, role, separator, enabled = true } = this.#items[id - 1] ?? {};
    if (separator) return { type: new Variant('s', 'separator') };
    // A single underscore would mark a mnemonic.
    const text = (label ?? role ?? '').replace(/_/g, '__');
    return { label: new Variant('s', text), enabled: new Variant('b', enabled) };
  }
}

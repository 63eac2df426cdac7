import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useMemo, useRef, useState } from 'preact/hooks';
import { EarlierRows, orderOf } from './EarlierRows.ts';
import { isMouseInUse, isVisible } from './focus.ts';
import { useMouseIdle } from './useMouseIdle.ts';

/** Every row has this height, in pixels. */
const ROW_HEIGHT = 40;
/** Rows rendered beyond each edge, so that scrolling doesn't show blanks. */
const OVERSCAN = 12;

export interface Rows {
  count: number;
  /** Stays the same when the row moves. */
  keyAt(index: number): string | number;
  /** False for headings, which the arrow keys skip. */
  isFocusable(index: number): boolean;
  /** Only the active row's controls may be tab stops, so that Tab leaves a long list. */
  render(index: number, isActive: boolean): ComponentChildren;
  /** Called with the rendered rows, to load their data. */
  load(indexes: number[]): void;
}

interface Props {
  label: string;
  rows: Rows;
  /** A row to scroll into view; the list scrolls again when `token` changes. */
  reveal?: { index: number; token: unknown };
  /** Shown instead of a list without rows. */
  empty: ComponentChildren;
}

/**
 * A scrolling list that renders only the visible rows. The arrow keys, Home and End move the focus between rows.
 *
 * Rows that are ticked by mouse stay in place until the mouse is idle. Otherwise they would move while the user is aiming
 * at the next one, and the click would tick another.
 */
export function VirtualList({ rows, empty, ...props }: Props) {
  const [held, setHeld] = useState<EarlierRows | null>(null);
  const hasRows = (held?.rows ?? rows).count > 0;
  // Without rows, the list loses its scroll position and its focus, so it starts anew with the next one.
  return hasRows ? <RowList {...props} latest={rows} held={held} setHeld={setHeld} /> : empty;
}

interface RowListProps extends Omit<Props, 'rows' | 'empty'> {
  latest: Rows;
  held: EarlierRows | null;
  setHeld: (held: EarlierRows | null) => void;
}

function RowList({ label, latest, held, setHeld, reveal }: RowListProps) {
  const rows = held?.rows ?? latest;
  const scroller = useRef<HTMLDivElement>(null);
  const list = useRef<HTMLUListElement>(null);
  /** As of the latest scroll event. */
  const scrollTop = useRef(0);
  const [firstVisible, setFirstVisible] = useState(0);
  /** The row that had the focus last, in the order of that time. */
  const [last, setLast] = useState<{ among: EarlierRows; index: number }>();
  /** Which kind of control (`data-control`) has the focus, or should get it once the active row has rendered. */
  const focus = useRef<{ control?: string; isPending: boolean } | null>(null);

  const nearestFocusable = (index: number, direction: 1 | -1): number => {
    const start = Math.max(0, Math.min(index, rows.count - 1));
    const candidates = [start, start + direction, start - direction];
    return candidates.find((at) => at >= 0 && at < rows.count && rows.isFocusable(at)) ?? start;
  };
  const latestOrder = useMemo(() => orderOf(latest), [latest]);
  const next = useMemo(() => last?.among.goOnFrom(last.index, latestOrder), [last, latestOrder]);
  /** The row from which Tab and the arrow keys go on. */
  const active = nearestFocusable((held ? last?.index : next) ?? 0, 1);
  const activate = (index: number) => setLast({ among: held ?? new EarlierRows(latest), index });

  // The screen's height bounds the list's, which spares observing its size.
  const visibleCount = Math.ceil(Math.max(screen.height, innerHeight) / ROW_HEIGHT);
  const end = Math.min(rows.count, firstVisible + visibleCount + OVERSCAN);
  const start = Math.max(0, Math.min(firstVisible, end - visibleCount) - OVERSCAN);
  const indexes = Array.from({ length: end - start }, (_, offset) => start + offset);
  // The active row stays in the document while it is scrolled away, or it would lose the focus.
  if (active < start) indexes.unshift(active);
  else if (active >= end && rows.count > 0) indexes.push(active);

  useLayoutEffect(() => rows.load(indexes));

  const scrollToRow = (index: number) => {
    const element = scroller.current;
    if (!element) return;
    const top = index * ROW_HEIGHT;
    element.scrollTop = Math.min(top, Math.max(element.scrollTop, top + 2 * ROW_HEIGHT - element.clientHeight));
  };
  // A revealed row that moves later isn't followed. While the rows are held, a new one isn't among them.
  const revealed = useRef<unknown>(undefined);
  useLayoutEffect(() => {
    if (!reveal || held || reveal.token === revealed.current) return;
    revealed.current = reveal.token;
    scrollToRow(reveal.index);
  });

  useMouseIdle(scroller, held, () => {
    if (!held || !scroller.current) return;
    setHeld(null);
    const index = held.nextAfter(active, checkboxAt(active)?.checked ?? false, latestOrder) ?? active;
    setLast({ among: held, index });
    // Otherwise the list would scroll along with the row.
    if (index !== active && focusedIndex() === active) list.current?.focus({ preventScroll: true });
    // Rows that were ticked before the user scrolled on don't shift the visible ones.
    if (firstVisible > 0) scroller.current.scrollTop += held.shiftAt(firstVisible, latestOrder) * ROW_HEIGHT;
  });

  // When the focused row moves away or is deleted, the row that takes its place gets the focus; after a mouse press, the
  // list does, and an arrow key goes on from that row.
  const focusActiveRow = () => {
    const wanted = focus.current;
    if (!wanted || (!wanted.isPending && isVisible(document.activeElement))) return;
    if (isMouseInUse()) {
      focus.current = null;
      return list.current?.focus({ preventScroll: true });
    }
    const row = list.current?.querySelector(`[data-index="${active}"]`);
    const control =
      row?.querySelector<HTMLElement>(`[data-control="${wanted.control}"]`) ??
      row?.querySelector<HTMLElement>('[data-control]');
    // A row is empty until its data has loaded. Meanwhile the list has the focus, so that the keys keep working.
    (control ?? list.current)?.focus({ preventScroll: true });
    // Remember the kind even if this row lacks it: past a note, the arrow keys go on from checkbox to checkbox.
    focus.current = { control: wanted.control, isPending: !control };
  };
  useLayoutEffect(() => {
    // When the rows are reordered, the focused one can keep the focus at another index, without a focus event.
    const index = focusedIndex();
    if (index !== undefined && last && last.among.rows !== rows && focus.current && !focus.current.isPending) {
      if (index === active || index <= last.index + 1) activate(index);
      else {
        // It hasn't been shifted by others, but has been completed or postponed, and Chromium has scrolled to it.
        focus.current.isPending = true;
        (scroller.current as Element).scrollTop = scrollTop.current;
      }
    }
    focusActiveRow();
    if (!focus.current?.isPending) return;
    // When a row's data arrives, only that row renders again, so this effect wouldn't run.
    const observer = new MutationObserver(focusActiveRow);
    observer.observe(list.current as Element, { subtree: true, childList: true });
    return () => observer.disconnect();
  });

  const onFocusIn = ({ target, relatedTarget }: FocusEvent) => {
    const element = target as HTMLElement;
    const index = element.closest<HTMLElement>('[data-index]')?.dataset.index;
    if (index === undefined) {
      // A screen reader reads on from the text cursor, not from the start of the list.
      const row = list.current?.querySelector(`[data-index="${active}"]`);
      if (row && getSelection()?.isCollapsed) getSelection()?.collapse(row);
      return;
    }
    // A dialog returns the focus to the button that has opened it, even if that row has left meanwhile.
    const hasLeft = Number(index) !== active && Boolean((relatedTarget as Element | null)?.closest('dialog'));
    focus.current = { control: element.dataset.control, isPending: hasLeft };
    if (hasLeft) focusActiveRow();
    else activate(Number(index));
  };
  const onFocusOut = ({ relatedTarget }: FocusEvent) => {
    // Keep the state while the delete dialog is open, so that the next row gets the focus if this one is deleted.
    if (relatedTarget && !(relatedTarget as Element).closest('dialog')) focus.current = null;
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const element = event.target as HTMLElement;
    // By itself, Space would scroll the list by a page from an event, or after the last task has been ticked.
    if (event.key === ' ' && !element.matches('button, input')) event.preventDefault();
    if (event.key === 'Enter' && element.dataset.control === 'checkbox') {
      element.closest('li')?.querySelector<HTMLElement>('[data-control="open"]')?.click();
    }
    // When the list itself has the focus, an arrow key returns it to the active row.
    const step = focus.current ? 1 : 0;
    const target = new Map([
      ['ArrowDown', nearestFocusable(active + step, 1)],
      ['ArrowUp', nearestFocusable(active - step, -1)],
      ['Home', nearestFocusable(0, 1)],
      ['End', nearestFocusable(rows.count - 1, -1)],
    ]).get(event.key);
    if (target === undefined) return;
    event.preventDefault();
    focus.current = { control: focus.current?.control, isPending: true };
    scrollToRow(target);
    if (target === active) focusActiveRow();
    else activate(target);
  };

  const focusedIndex = () => {
    const row = list.current?.querySelector<HTMLElement>('[data-index]:focus-within');
    return row ? Number(row.dataset.index) : undefined;
  };
  const checkboxAt = (index: number) =>
    list.current?.querySelector<HTMLInputElement>(`[data-index="${index}"] [data-control="checkbox"]`);
  /** Finds the nearest row of the section whose checkbox is as this one was before the click, if possible below it. */
  const nextToTick = (ticked: HTMLInputElement): number | undefined => {
    for (const step of [1, -1]) {
      for (let index = active + step; indexes.includes(index) && rows.isFocusable(index); index += step) {
        if (checkboxAt(index)?.checked === !ticked.checked) return index;
      }
    }
  };
  // A ticked row moves away, and the row that takes its place gets the focus. It gets it now, because the new order takes
  // a while, and until then another press of Space would untick the first row.
  const onTick = ({ target }: Event) => {
    const ticked = target as HTMLInputElement;
    if (isMouseInUse()) {
      const index = Number(ticked.closest<HTMLElement>('[data-index]')?.dataset.index);
      return setHeld((held ?? new EarlierRows(rows)).withClick(index, ticked.checked));
    }
    if (ticked !== document.activeElement) return;
    const next = nextToTick(ticked);
    if (next !== undefined) scrollToRow(next);
    (next === undefined ? list.current : checkboxAt(next))?.focus({ preventScroll: true });
  };

  return (
    <div
      ref={scroller}
      class="virtual-list"
      onScroll={({ currentTarget }) => {
        scrollTop.current = currentTarget.scrollTop;
        setFirstVisible(Math.floor(scrollTop.current / ROW_HEIGHT));
      }}
    >
      <ul
        ref={list}
        tabIndex={-1}
        aria-label={label}
        style={{ height: `${rows.count * ROW_HEIGHT}px` }}
        onFocusIn={onFocusIn}
        onFocusOut={onFocusOut}
        onKeyDown={onKeyDown}
        // Before the checkbox's own handler, which can reset it.
        onChangeCapture={onTick}
      >
        {indexes.map((index) => (
          <li
            key={rows.keyAt(index)}
            class={held?.isLeaving(index, latestOrder) ? 'is-leaving' : undefined}
            data-index={index}
            aria-posinset={index + 1}
            aria-setsize={rows.count}
            style={{ top: `${index * ROW_HEIGHT}px`, height: `${ROW_HEIGHT}px` }}
          >
            {rows.render(index, index === active)}
          </li>
        ))}
      </ul>
    </div>
  );
}

/** Outlines on a 24 × 24 grid. They take the colour of the text around them. */
const paths = {
  alert: 'M12 4 3 19.5h18zM12 10v4.5M12 17.2v.01',
  back: 'm14.5 5.5-6.5 6.5 6.5 6.5',
  bell: 'M6.5 10.5a5.5 5.5 0 0 1 11 0c0 4 1.5 5.3 2 6.5h-15c.5-1.2 2-2.5 2-6.5M10 20h4',
  calendar:
    'M6.5 5.5h11A2.5 2.5 0 0 1 20 8v9.5a2.5 2.5 0 0 1-2.5 2.5h-11A2.5 2.5 0 0 1 4 17.5V8a2.5 2.5 0 0 1 2.5-2.5M4 10.5h16M8.5 3.5v4M15.5 3.5v4',
  check: 'm5.5 12.5 4.2 4.2 8.8-9.2',
  checklist: 'm4 7.5 1.8 1.8L9 6M4 16.5l1.8 1.8L9 15M13 8h7M13 17h7',
  clock: 'M20 12a8 8 0 1 1-16 0 8 8 0 0 1 16 0M12 7.5V12l3 2',
  close: 'm6.5 6.5 11 11M17.5 6.5l-11 11',
  countdown: 'M6.5 4h11M6.5 20h11M8 4v3l4 5-4 5v3M16 4v3l-4 5 4 5v3',
  edit: 'm4.5 19.5 1-4.5L16 4.5 19.5 8 9 18.5zM13.5 7l3.5 3.5',
  filter: 'M4.5 5.5h15l-5.7 7v5.5l-3.6 2v-7.5z',
  flag: 'M6 20.5V4.5h12.5l-3 4.5 3 4.5H6',
  forward: 'm9.5 5.5 6.5 6.5-6.5 6.5',
  inbox: 'M4 13.5 6.5 5h11l2.5 8.5V17a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2zM4 13.5h4.5l1.2 2.3h4.6l1.2-2.3H20',
  list: 'M9 7h11M9 12h11M9 17h11M4.5 7h.5M4.5 12h.5M4.5 17h.5',
  menu: 'M4.5 7h15M4.5 12h15M4.5 17h15',
  note: 'M7.5 4h9A2.5 2.5 0 0 1 19 6.5v11a2.5 2.5 0 0 1-2.5 2.5h-9A2.5 2.5 0 0 1 5 17.5v-11A2.5 2.5 0 0 1 7.5 4M8.5 9h7M8.5 12.5h7M8.5 16h4',
  plus: 'M12 5.5v13M5.5 12h13',
  repeat: 'M4.5 11.5V11a4 4 0 0 1 4-4H19m-3-3 3 3-3 3M19.5 12.5v.5a4 4 0 0 1-4 4H5m3 3-3-3 3-3',
  tag: 'M4.5 4.5h7l8.3 8.3-7 7-8.3-8.3zM8.7 8.7v.01',
  trash: 'M4.5 7h15M9.5 7V4.5h5V7M6.5 7l.8 12.5h9.4L17.5 7M10.3 11v5M13.7 11v5',
};

/**
 * Follows from the keys of `paths`, so a new outline extends the type, and removing one makes its
 * remaining uses fail the type check. This needs `paths` to stay without an annotation: as a
 * `Record<string, string>`, its keys would widen to `string` and a misspelt name would compile.
 */
export type IconName = keyof typeof paths;

/** Decorative, unless it has a label. */
export function Icon({ name, label }: { name: IconName; label?: string }) {
  // Exactly one of the two attributes takes effect. Without a label, `aria-label` is undefined and
  // so left out, and `aria-hidden` is true; with "Overdue", it is the other way round. An empty
  // label counts as none.
  return (
    <svg class="icon" viewBox="0 0 24 24" role="img" aria-label={label} aria-hidden={label ? undefined : true}>
      <path d={paths[name]} />
    </svg>
  );
}

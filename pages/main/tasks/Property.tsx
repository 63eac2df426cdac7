import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { Icon, type IconName } from '../components/Icon.tsx';

interface Props {
  icon: IconName;
  label: string;
  /** Gets the id for the control that the label names. */
  children: (id: string) => ComponentChildren;
}

/** One labelled line of the detail pane. */
export function Property({ icon, label, children }: Props) {
  const id = useId();
  return (
    <div class="property">
      <label for={id}>
        <Icon name={icon} />
        {label}
      </label>
      <div class="property-controls">{children(id)}</div>
    </div>
  );
}

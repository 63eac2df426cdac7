/*
 * Draws a button that shows only an icon; the icon itself gets no label, so that screen readers
 * take the name from the button.
 */
import { Icon, type IconName } from './Icon.tsx';

interface Props {
  icon: IconName;
  /** The accessible name and the tooltip. */
  label: string;
  onClick: (event: MouseEvent) => void;
  class?: string;
  tabIndex?: number;
}

export function IconButton({ icon, label, class: className = '', ...rest }: Props) {
  return (
    <button type="button" class={`icon-button ${className}`} aria-label={label} title={label} {...rest}>
      <Icon name={icon} />
    </button>
  );
}

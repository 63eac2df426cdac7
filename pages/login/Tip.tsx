import { type TextKey, t } from './site.ts';

/** Scrolls the message into view, as it may be off screen when the user is at the submit button. */
const scrollIntoView = (line: HTMLElement | null) => line?.scrollIntoView({ block: 'nearest' });

/** Shows why a form's request failed. */
export function Tip({ failure }: { failure?: TextKey }) {
  if (!failure) return null;
  return (
    <p ref={scrollIntoView} className="tip tip-error" role="alert">
      {t(failure)}
    </p>
  );
}

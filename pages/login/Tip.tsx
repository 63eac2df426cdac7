import { type TextKey, t } from './site.ts';

/** The submit button may be far enough below for the message to appear off screen. */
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

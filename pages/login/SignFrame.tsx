import type { ReactNode } from 'preact/compat';
import { SignHeader, type SignHeaderProps } from './SignHeader.tsx';

interface SignFrameProps extends SignHeaderProps {
  title?: string;
  hintContent?: ReactNode;
  bottom?: ReactNode;
  /** If true, the body has no minimum height. */
  isAutoSize?: boolean;
  children?: ReactNode;
}

/** The layout shared by all screens. */
export function SignFrame({ title, hintContent, bottom, isAutoSize, children, ...header }: SignFrameProps) {
  return (
    <>
      <SignHeader {...header} />
      <main className={isAutoSize ? 'sign-body' : 'sign-body sign-body-tall'}>
        {hintContent && <p className="sign-hint">{hintContent}</p>}
        <section className="sign-card">
          {title && <h1>{title}</h1>}
          {children}
        </section>
      </main>
      {bottom && <footer className="sign-bottom">{bottom}</footer>}
    </>
  );
}

import { Component, type CSSProperties, createPortal, createRef, type ReactNode } from 'preact/compat';
import { t } from './site.ts';

interface PopupProps {
  /** Replaces the default layout of header, body and footer. */
  content?: ReactNode;
  className?: string;
  coverClassName?: string;
  coverStyle?: CSSProperties;
  header?: ReactNode;
  title?: string;
  body?: ReactNode;
  footer?: ReactNode;
  onClose?: () => void;
}

/** A modal dialog. It traps the keyboard focus, and Escape closes it. */
export class Popup extends Component<PopupProps> {
  dialog = createRef<HTMLDialogElement>();

  override componentDidMount() {
    this.dialog.current?.showModal();
  }

  renderDefault() {
    const { header, title, body, footer, onClose } = this.props;
    return (
      <>
        <header className="popup-header">
          <button type="button" className="popup-close" aria-label={t('close')} onClick={onClose}>
            ×
          </button>
          {header ?? (title && <h2>{title}</h2>)}
        </header>
        {body && <section className="popup-body">{body}</section>}
        {footer && <footer className="popup-footer">{footer}</footer>}
      </>
    );
  }

  override render() {
    const { content, className = '', coverClassName = '', coverStyle, title, onClose } = this.props;
    const onCancel = (event: { preventDefault(): void }) => {
      event.preventDefault();
      onClose?.();
    };
    return createPortal(
      <dialog
        ref={this.dialog}
        className={`popup-cover ${coverClassName}`}
        style={coverStyle}
        aria-label={title}
        onCancel={onCancel}
      >
        <div className={`popup ${className}`}>{content ?? this.renderDefault()}</div>
      </dialog>,
      document.body,
    );
  }
}

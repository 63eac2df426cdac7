import { Component, type FocusEvent, type KeyboardEvent } from 'preact/compat';
import { Icon } from './Icon.tsx';
import { t } from './site.ts';

export interface SignMethod {
  key: string;
  icon: string;
  title: string;
  onClick: () => void;
}

/** How long the pointer has to stay before the list opens, or stay away before it closes. */
const DELAY = 300;

/** A list of other sign-in methods that opens on hover, on click or from the keyboard. */
export class OtherLoginsPopup extends Component<{ otherMethods: SignMethod[] }, { isShowPopup: boolean }> {
  override state = { isShowPopup: false };
  opening = 0;
  closing = 0;

  override componentWillUnmount() {
    this.show(false);
  }

  show(isShowPopup: boolean) {
    clearTimeout(this.opening);
    clearTimeout(this.closing);
    this.setState({ isShowPopup });
  }

  enter = () => {
    clearTimeout(this.closing);
    this.opening = window.setTimeout(() => this.show(true), DELAY);
  };

  leave = () => {
    clearTimeout(this.opening);
    this.closing = window.setTimeout(() => this.show(false), DELAY);
  };

  closeOnEscape = ({ key, currentTarget }: KeyboardEvent) => {
    if (key !== 'Escape') return;
    // Move the focus to the button first, or it would be lost when the list is removed.
    currentTarget.querySelector('button')?.focus();
    this.show(false);
  };

  closeWithoutFocus = ({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) => {
    if (!currentTarget.contains(relatedTarget as Node | null)) this.show(false);
  };

  override render() {
    const { isShowPopup } = this.state;
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: the interactive elements are the buttons inside.
      <div
        className="other-logins"
        onPointerEnter={this.enter}
        onPointerLeave={this.leave}
        onKeyDown={this.closeOnEscape}
        onBlur={this.closeWithoutFocus}
      >
        <button type="button" aria-expanded={isShowPopup} onClick={() => this.show(true)}>
          {t('try_another_way')}
        </button>
        {isShowPopup && (
          <ul>
            {this.props.otherMethods.map(({ key, icon, title, onClick }) => (
              <li key={key}>
                <button
                  type="button"
                  onClick={() => {
                    onClick();
                    this.show(false);
                  }}
                >
                  <Icon name={icon} />
                  {title}
                </button>
              </li>
            ))}
          </ul>
        )}
      </div>
    );
  }
}

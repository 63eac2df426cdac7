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
const HOVER_DELAY_MS = 300;

/** A list of other sign-in methods that opens on hover, on click or from the keyboard. */
export class OtherLoginsPopup extends Component<{ otherMethods: SignMethod[] }, { isShowPopup: boolean }> {
  override state = { isShowPopup: false };
  openTimer = 0;
  closeTimer = 0;

  override componentWillUnmount() {
    this.show(false);
  }

  show(isShowPopup: boolean) {
    clearTimeout(this.openTimer);
    clearTimeout(this.closeTimer);
    this.setState({ isShowPopup });
  }

  scheduleOpen = () => {
    clearTimeout(this.closeTimer);
    this.openTimer = window.setTimeout(() => this.show(true), HOVER_DELAY_MS);
  };

  scheduleClose = () => {
    clearTimeout(this.openTimer);
    this.closeTimer = window.setTimeout(() => this.show(false), HOVER_DELAY_MS);
  };

  closeOnEscape = ({ key, currentTarget }: KeyboardEvent) => {
    if (key !== 'Escape') return;
    // Move the focus to the button first, or it would be lost when the list is removed.
    currentTarget.querySelector('button')?.focus();
    this.show(false);
  };

  closeOnBlur = ({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) => {
    if (!currentTarget.contains(relatedTarget as Node | null)) this.show(false);
  };

  override render() {
    const { isShowPopup } = this.state;
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: the interactive elements are the buttons inside.
      <div
        className="other-logins"
        onPointerEnter={this.scheduleOpen}
        onPointerLeave={this.scheduleClose}
        onKeyDown={this.closeOnEscape}
        onBlur={this.closeOnBlur}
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

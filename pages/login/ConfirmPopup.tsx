/*
 * Wraps `Popup` with a single footer button and an entrance transition. The first render carries
 * the class "popup-before-shown", and the next animation frame removes it.
 */
import { Component, createRef, type ReactNode } from 'preact/compat';
import { Popup } from './Popup.tsx';

interface ConfirmPopupProps {
  title?: string;
  content?: ReactNode;
  className?: string;
  btnText?: string;
  onClickBtn?: () => void;
  /**
   * Handed to `Popup`. Clicking the button calls only `onClickBtn`, so a caller that wants the
   * click to close the popup must do so there.
   */
  onClose?: () => void;
}

/** A popup with one button. */
export class ConfirmPopup extends Component<ConfirmPopupProps, { beforeShown: boolean }> {
  override state = { beforeShown: true };
  button = createRef<HTMLButtonElement>();

  override componentDidMount() {
    // With focus on the button, the keyboard can confirm at once.
    this.button.current?.focus();
    // The initial style has to be rendered once, or the CSS transition doesn't run.
    requestAnimationFrame(() => this.setState({ beforeShown: false }));
  }

  /**
   * Reads the prop at click time, so a handler replaced by a later render is used.
   */
  clickBtn = () => this.props.onClickBtn?.();

  getFooter() {
    return (
      <button type="button" ref={this.button} className="button button-main" onClick={this.clickBtn}>
        {this.props.btnText}
      </button>
    );
  }

  override render() {
    const { title, content, className = '', onClose } = this.props;
    const stateClass = this.state.beforeShown ? 'popup-before-shown' : '';
    return (
      <Popup
        className={`${className} ${stateClass}`}
        title={title}
        body={content}
        footer={this.getFooter()}
        onClose={onClose}
      />
    );
  }
}

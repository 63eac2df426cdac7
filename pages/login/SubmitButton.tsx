import { Component, type MouseEvent } from 'preact/compat';
import { SiteStatus } from './site.ts';

interface SubmitButtonProps {
  onSubmit?: (event: MouseEvent) => void;
  isSubmitting?: boolean;
  disabled?: boolean;
  /** Renders a form's submit button, so that Enter in a field triggers it. */
  isForm?: boolean;
  loadingText?: string;
  /** The label. */
  children?: string;
}

export class SubmitButton extends Component<SubmitButtonProps> {
  getButtonText(): string {
    const { isSubmitting, loadingText, children = '' } = this.props;
    return isSubmitting ? (loadingText ?? `${children}...`) : children;
  }

  override render() {
    const { isSubmitting, disabled, isForm, onSubmit } = this.props;
    // Without a server the main button is the one in `NoServerHint`.
    const className = isForm && !SiteStatus.hasServer ? 'button' : 'button button-main';
    const shared = { className, disabled: isSubmitting || disabled, onClick: onSubmit };
    return isForm ? (
      <input type="submit" readOnly value={this.getButtonText()} {...shared} />
    ) : (
      <button type="button" {...shared}>
        {this.getButtonText()}
      </button>
    );
  }
}

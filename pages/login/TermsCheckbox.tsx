import { Component, createRef } from 'preact/compat';
import { Icon } from './Icon.tsx';
import { MarkedText } from './MarkedText.tsx';
import { PageEventBus } from './PageEventBus.ts';
import { t } from './site.ts';

interface TermsCheckboxProps {
  isTosConfirm: boolean;
  setTosConfirm: (isTosConfirm: boolean) => void;
}

/** The checkbox for accepting the terms. Publishing "showTosTooltip" prompts the user to tick it. */
export class TermsCheckbox extends Component<TermsCheckboxProps, { isShowTooltip: boolean }> {
  override state = { isShowTooltip: false };
  checkbox = createRef<HTMLInputElement>();

  override componentDidMount() {
    PageEventBus.subscribe(undefined, 'showTosTooltip', () => {
      this.setState({ isShowTooltip: true });
      this.checkbox.current?.focus();
    });
  }

  override componentWillUnmount() {
    PageEventBus.unSubscribe(undefined, 'showTosTooltip');
  }

  change = ({ currentTarget: { checked } }: { currentTarget: HTMLInputElement }) => {
    if (checked) this.setState({ isShowTooltip: false });
    this.props.setTosConfirm(checked);
  };

  override render() {
    const { isTosConfirm } = this.props;
    return (
      <div className="terms">
        <input
          ref={this.checkbox}
          type="checkbox"
          id="agreement-checkbox"
          checked={isTosConfirm}
          onChange={this.change}
        />
        <label htmlFor="agreement-checkbox">
          <Icon name={isTosConfirm ? 'checkedbox' : 'checkbox'} />
          {this.state.isShowTooltip && (
            <span className="terms-tooltip" role="alert">
              {t('agree_policy_hint')}
            </span>
          )}
          <span className="terms-text">
            <MarkedText>{t('agree_to_policy')}</MarkedText>
          </span>
        </label>
      </div>
    );
  }
}

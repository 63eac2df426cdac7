import { Component, type ReactNode } from 'preact/compat';
import { Icon } from './Icon.tsx';
import { SiteStatus } from './site.ts';

export interface SignHeaderProps {
  headerRight?: ReactNode;
  /** Replaces `headerRight` in a narrow window. */
  mobileHeaderRight?: ReactNode;
}

export class SignHeader extends Component<SignHeaderProps> {
  renderBrand() {
    return (
      <>
        <Icon name="logo" />
        <Icon name={SiteStatus.isCnSite ? 'product-lumari' : 'product-orv'} className="product" />
      </>
    );
  }

  override render() {
    return (
      <>
        <header className="sign-header">
          <Icon name={SiteStatus.isCnSite ? 'lumari-sign-logo' : 'orv-sign-logo'} className="sign-logo" />
          <div className="header-right">{this.props.headerRight}</div>
        </header>
        <header className="sign-header sign-header-compact">
          <div className="brand">{this.renderBrand()}</div>
          <div className="header-right">{this.props.mobileHeaderRight}</div>
        </header>
      </>
    );
  }
}

/**
 * The Chinese-site edition. Its hosts are reserved names until real ones exist: such a host counts as "no server", and
 * nothing is ever sent there.
 */
export const settings = {
  product_mode: true,
  package_mode: false,
  product_name: 'Lumarilist',
  is_cn_site: true,
  cdn_domain: 'cdn.lumari.example/web',
  site_domain: 'lumari.example',
  ex_api_domain: 'ex.lumari.example',
  brother_product_name: 'Orvane',
  brother_site_domain: 'orvane.example',
  api_domain: 'api.lumari.example',
  cookie_domain: '.lumari.example',
  protocol: 'https://',
  help_domain: 'help.lumari.example',
  support_api_domain: 'support.lumari.example',
  deploy_path: '/task/src/main/webapp/static/deploy',
};

/** Where use is reported. An address without a value: nowhere. */
export const reporting = {
  /** Complete, with its scheme. */
  deviceAddress: '',
  /** Takes what happens on the sign-in page, one JSON record at a time. */
  eventAddress: '',
  /** Takes crashes of the sign-in page, with the project's key as in "https://key@host/project". */
  crashAddress: { cnSite: '', international: '' },
  /** The counter script of the Chinese site, without a scheme, and the global that it reads its commands from. */
  webStatistics: { address: '', id: '', queue: 'statisticsCommands' },
  /** The same for the international site. */
  tagManager: { address: '', id: '', queue: 'dataLayer' },
};

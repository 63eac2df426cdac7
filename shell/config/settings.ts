/**
 * Settings of the Chinese-site edition. The hosts are reserved domain names until real ones exist. A reserved host
 * counts as "no server", and nothing is ever sent to it.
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

/** False for the reserved top-level domains, which never have a server. */
export const isRealHost = (url: URL): boolean => !/(^|\.)(example|invalid|test)$/.test(url.hostname);

/** Analytics and crash reporting endpoints. An empty URL turns that report off. */
export const reporting = {
  /** Receives the device record. A full URL, including the scheme. */
  deviceUrl: '',
  /** Receives the sign-in page's analytics events, one JSON record per request. */
  eventUrl: '',
  /** Receives the sign-in page's crash reports. The URL includes the project's key: "https://key@host/project". */
  crashUrl: { cnSite: '', international: '' },
  /** The Chinese site's analytics script (a URL without a scheme), and the name of its global command queue. */
  webStatistics: { url: '', id: '', queue: 'statisticsCommands' },
  /** The same for the international site. */
  tagManager: { url: '', id: '', queue: 'dataLayer' },
};

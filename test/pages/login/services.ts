// The sign-in page's non-UI modules, bundled so that tests can call them inside the page.

export * from '../../../pages/login/analytics.ts';
export * from '../../../pages/login/crashReport.ts';
export * from '../../../pages/login/makeObjectId.ts';
export * from '../../../pages/login/requests.ts';
export { reporting } from '../../../shell/config/settings.ts';

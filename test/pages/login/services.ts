// What stands under the sign-in page's screens, for tests to call in a page.

export * from '../../../pages/login/analytics.ts';
export * from '../../../pages/login/crashReport.ts';
export * from '../../../pages/login/makeObjectId.ts';
export * from '../../../pages/login/requests.ts';
export { reporting } from '../../../shell/config/settings.ts';

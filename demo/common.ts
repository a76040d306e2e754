import type { Routes } from './call';

/** The lowest and the newest version of the app; both older than any build that is tried here. */
const versions = { minVersion: '1.0.0', latestVersion: '1.0.0', forceUpdate: false, androidUrl: '' };

export function createCommon(): Routes {
  return {
    'GET /quon/v1/common/statusCheck': () => null,
    'POST /quon/v1/common/versionCheck': () => versions,
    'GET /quon/v1/common/listCurrencyCode': () => ['AUD', 'CNY', 'EUR', 'USD', 'GBP', 'NZD', 'JPY'],
  };
}

import type { Locale } from '@/i18n/languages';
import { getFolder } from '@/models/webBridge/folder';
import { toScriptValue } from '@/models/webBridge/scripts';
import { buildChartFullscreenBridgeScript } from './capabilities/chartFullscreen';
import { buildChargerNavigationBridgeScript } from './capabilities/navigation';
import { buildChargerProvisioningBridgeScript } from './capabilities/provisioning';
import { buildBluetoothBridgeScript, buildQrBridgeScript } from './capabilities/scans';

const userFields = [
  'email',
  'username',
  'userId',
  'loginCode',
  'phone',
  'name',
  'loginEnable',
  'loginX',
  'loginY',
  'loginLocation',
  'loginIp',
  'loginDate',
  'avatar',
  'country',
  'temperature',
  'currency',
] as const;

/** The user as the assistant's page sees it; the token travels by itself. */
export type EnergyAgentUserInfo = Record<(typeof userFields)[number], unknown>;

export type EnergyAgentSelectedSite = { siteId: string; siteName: string };

export type SessionRequestContext = { authtype: 'user' | 'engineer'; acceptLanguage: Locale; deviceId: string };

/** Where the page keeps its conversation; keys that go on with "." belong to it. */
const PRODUCT_SESSION_KEY = 'energy-agent-h5.product-session-id';

const DEFAULT_NAME = 'AI';

export function projectEnergyAgentUserInfo(user: Partial<EnergyAgentUserInfo>): EnergyAgentUserInfo {
  return Object.fromEntries(userFields.map((name) => [name, user[name] ?? (name === 'email' ? '' : null)])) as EnergyAgentUserInfo;
}

function readSiteText(value: unknown, limit: number): string {
  const text = typeof value === 'string' && !/[\u0000-\u001f\u007f-\u009f]/.test(value) ? value.trim() : '';
  if (text === '' || text.length > limit) throw new Error('The App provided an invalid selected site.');
  return text;
}

const checkSite = (site: EnergyAgentSelectedSite | null): EnergyAgentSelectedSite | null =>
  site && { siteId: readSiteText(site.siteId, 128), siteName: readSiteText(site.siteName, 256) };

/** The selected site as the page sees it; null where there is none, or none that it could take. */
export function projectEnergyAgentSelectedSite(
  site: { containerId: string; containerName?: string | null } | null | undefined,
): EnergyAgentSelectedSite | null {
  try {
    return site ? checkSite({ siteId: site.containerId, siteName: site.containerName as string }) : null;
  } catch {
    return null;
  }
}

const readName = (name: unknown) => (typeof name === 'string' && name.trim()) || DEFAULT_NAME;

const dropProductSession = `
  try {
    const key = ${toScriptValue(PRODUCT_SESSION_KEY)};
    const names = [];
    for (let index = 0; index < sessionStorage.length; index++) names.push(sessionStorage.key(index));
    names.filter((name) => name === key || name.indexOf(key + '.') === 0).forEach((name) => sessionStorage.removeItem(name));
  } catch (error) {}`;

/** Gives the assistant's page the session and the app's abilities. */
export function buildEnergyAgentHostBridgeScript(
  accessToken: string,
  userInfo: EnergyAgentUserInfo,
  resetProductSession = false,
  businessApiBaseUrl = '',
  { authtype, acceptLanguage, deviceId }: SessionRequestContext = { authtype: 'user', acceptLanguage: 'zh-CN', deviceId: '' },
  assistantName: unknown = DEFAULT_NAME,
  selectedSite: EnergyAgentSelectedSite | null = null,
): string {
  return `${buildQrBridgeScript()}
${buildBluetoothBridgeScript()}
${buildChartFullscreenBridgeScript()}
${buildChargerNavigationBridgeScript()}
${buildChargerProvisioningBridgeScript()}
(function () {
  const token = ${toScriptValue(accessToken)};
  const baseUrl = ${toScriptValue(businessApiBaseUrl)};
  const userInfo = Object.freeze(${toScriptValue(Object.fromEntries(userFields.map((name) => [name, userInfo[name]])))});
  const context = Object.freeze(${toScriptValue({ authtype, acceptLanguage, deviceId })});
  const presentation = Object.freeze(${toScriptValue({ header: 'native', assistantName: readName(assistantName) })});
  const capabilities = Object.freeze({ dictation: 'h5-stt-v1' });
  if (!Object.prototype.hasOwnProperty.call(window, '__ENERGY_AGENT_SELECTED_SITE__')) {
    window.__ENERGY_AGENT_SELECTED_SITE__ = Object.freeze(${toScriptValue(checkSite(selectedSite))});
  }${resetProductSession ? dropProductSession : ''}
  const post = (type) => () => {
    if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(JSON.stringify({ type }));
  };
  window.__ENERGY_AGENT_OS_HOST__ = Object.freeze({
    qr: window.__ENERGY_AGENT_QR__,
    bluetooth: window.__ENERGY_AGENT_BLUETOOTH__,
    chartFullscreen: window.__ENERGY_AGENT_CHART_FULLSCREEN__,
    navigation: window.__ENERGY_AGENT_NAVIGATION__,
    interactions: window.__ENERGY_AGENT_INTERACTIONS__,
    presentation,
    capabilities,
    getAccessToken: () => Promise.resolve(token),
    getBusinessApiBaseUrl: () => Promise.resolve(baseUrl),
    getUserInfo: () => Promise.resolve(userInfo),
    getSelectedSite: () => Promise.resolve(window.__ENERGY_AGENT_SELECTED_SITE__),
    getSessionRequestContext: () => Promise.resolve(context),
    requestLogin: post('energy-agent/request-login'),
    close: post('energy-agent/close'),
  });
})();
true;`;
}

/** Tells the running page of another site. */
export function buildEnergyAgentSelectedSiteUpdateScript(site: EnergyAgentSelectedSite | null): string {
  return `window.__ENERGY_AGENT_SELECTED_SITE__ = Object.freeze(${toScriptValue(checkSite(site))});\ntrue;`;
}

/**
 * Lets a script run in the page of this address and its neighbours in the same folder only: other pages of the origin may
 * hold what people uploaded. Such a page may have replaced every function, so none decides here; it may also have taken
 * another address since, so it stays shut out once it was seen outside. Strict, so that no function it calls reads its text.
 * Phones may run this after the page's own scripts: one that took the address first is kept out only by not being loaded at all.
 */
export function restrictToPage(script: string, pageAddress: string): string {
  const { origin, pathname } = new URL(pageAddress);
  return `(function () {
'use strict';
if (location.origin !== ${toScriptValue(origin)} || window.__APP_SHUT_OUT__) return;
const folder = ${toScriptValue(getFolder(pathname))};
const path = location.pathname;
let isInside = path.length >= folder.length;
for (let index = 0; index < path.length; index++) {
  if (path[index] === '%' || (index < folder.length && path[index] !== folder[index])) isInside = false;
}
if (!isInside) {
  Object.defineProperty(window, '__APP_SHUT_OUT__', { value: true });
  return;
}
${script}
})();
true;`;
}

/*
 * Bundles the Chinese legal texts under the property names that the setup maps to "privacy-policy"
 * and "user-protocol".
 */
import privacyPolicy from '../locales/zh/privacy-policy.json';
import userProtocol from '../locales/zh/user-protocol.json';

export const zhLegal = { privacyPolicy, userProtocol };

/*
 * Bundles the English legal texts apart from the interface texts, so that each can be asked for on
 * its own.
 */
import privacyPolicy from '../locales/en/privacy-policy.json';
import userProtocol from '../locales/en/user-protocol.json';

export const enLegal = { privacyPolicy, userProtocol };

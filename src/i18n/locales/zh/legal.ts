/*
 * Joins the privacy policy and the user agreement in Chinese into one object.
 */
import privacyPolicy from './privacy-policy.json';
import userProtocol from './user-protocol.json';

export const zhLegal = { privacyPolicy, userProtocol };

/*
 * Turns a bridge message into JSON text; properties that are undefined drop out.
 */
import type { WebViewBridgeMessage } from '../messages';

export const serializeWebViewBridgeMessage = (message: WebViewBridgeMessage): string => JSON.stringify(message);

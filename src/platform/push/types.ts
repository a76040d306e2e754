/** Tokens through which the service reaches this phone; one whose fetch failed is missing. */
export type PushTokens = { expoPushToken?: string; devicePushToken?: string };

export type NotificationPermission = { granted: boolean; canAskAgain: boolean; status: string };

export type PushData = Record<string, unknown>;

export type NotificationListeners = {
  /** A notification arrived while the app runs. */
  onArrival?: (data: PushData) => void;
  /** The user tapped a notification. */
  onTap?: (data: PushData) => void;
};

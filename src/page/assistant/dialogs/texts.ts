/** The dialogs speak the language that the page was opened in, whatever the app has changed to since. */
export type TextPair = readonly [english: string, chinese: string];

export const createSay =
  (english: boolean) =>
  ([inEnglish, inChinese]: TextPair) =>
    english ? inEnglish : inChinese;

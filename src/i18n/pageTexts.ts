import i18n from '.';

/** What the app shows on behalf of a hosted page speaks the language that the page was opened in, whatever the app has changed to since. */
export const getPageTexts = (english: boolean) => i18n.getFixedT(english ? 'en' : 'zh');

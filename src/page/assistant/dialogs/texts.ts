import i18n from '@/i18n';

/** The dialogs speak the language that the page was opened in, whatever the app has changed to since. */
export const getPageTexts = (english: boolean) => i18n.getFixedT(english ? 'en' : 'zh');

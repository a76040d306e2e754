import { en } from './tables/en';
import { enLegal } from './tables/enLegal';
import { zh } from './tables/zh';
import { zhLegal } from './tables/zhLegal';

/** The languages of the interface. Whatever depends on the language is derived from its line here; `month` is how a date's month stands alone. */
export const languages = {
  zh: {
    locale: 'zh-CN',
    name: '简体中文',
    month: 'numeric',
    texts: () => zh,
    legalTexts: () => zhLegal,
    cameraErrors: () => import('./locales/zh/ys7ErrorCodes.json'),
  },
  en: {
    locale: 'en-US',
    name: 'English',
    month: 'long',
    texts: () => en,
    legalTexts: () => enLegal,
    cameraErrors: () => import('./locales/en/ys7ErrorCodes.json'),
  },
} as const;

export type Language = keyof typeof languages;
export type Locale = (typeof languages)[Language]['locale'];

export const languageCodes = Object.keys(languages) as Language[];

/** The interface's language for the one that a phone or a tag such as "zh-Hans-CN" names: English where the app has no texts in it. */
export const toLanguageCode = (tag: string): Language => languageCodes.find((code) => tag.toLowerCase().split('-')[0] === code) ?? 'en';

/** The service names many things in Chinese and in English only: the name to show, or else the other. */
export const chooseName = (tag: string, chinese: string, english: string) => (toLanguageCode(tag) === 'zh' ? chinese || english : english || chinese);

/** How the service, dates and web pages call the language. */
export const localeOf = (tag: string): Locale => languages[toLanguageCode(tag)].locale;

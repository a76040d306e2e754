import i18n from 'i18next';
import { initReactI18next } from 'react-i18next';
import { getDeviceLocale } from '@/platform/locale';
import { en } from './tables/en';
import { enLegal } from './tables/enLegal';
import { zh } from './tables/zh';
import { zhLegal } from './tables/zhLegal';

type InterfaceLanguage = 'en' | 'zh';

function getDeviceLanguage(): InterfaceLanguage {
  return getDeviceLocale().language === 'zh' ? 'zh' : 'en';
}

/** What a table's first use evaluates: a start meets one language and no legal texts. */
const makeTables = (readInterface: () => typeof en | typeof zh, readLegal: () => typeof enLegal | typeof zhLegal) => ({
  get common() {
    return readInterface().common;
  },
  get smartHome() {
    return readInterface().smartHome;
  },
  get 'privacy-policy'() {
    return readLegal().privacyPolicy;
  },
  get 'user-protocol'() {
    return readLegal().userProtocol;
  },
});

void i18n.use(initReactI18next).init({
  resources: {
    en: makeTables(
      () => en,
      () => enLegal,
    ),
    zh: makeTables(
      () => zh,
      () => zhLegal,
    ),
  },
  lng: getDeviceLanguage(),
  fallbackLng: 'en',
  defaultNS: 'common',
  // Smart-home texts are keyed by whole sentences, and those may hold a colon.
  nsSeparator: false,
  // Some paragraphs of the legal texts are left empty on purpose.
  returnEmptyString: true,
  interpolation: { escapeValue: false },
  missingInterpolationHandler: () => '',
  initAsync: false,
});

let cameraErrorTexts: Promise<void> | undefined;

/** The namespace "ys7ErrorCodes" is large and needed only once a camera reports an error. A failed load may be tried again. */
export function loadCameraErrorTexts(): Promise<void> {
  cameraErrorTexts ??= Promise.all([import('./locales/en/ys7ErrorCodes.json'), import('./locales/zh/ys7ErrorCodes.json')]).then(
    ([en, zh]) => {
      i18n.addResourceBundle('en', 'ys7ErrorCodes', en.default);
      i18n.addResourceBundle('zh', 'ys7ErrorCodes', zh.default);
    },
    (error: unknown) => {
      cameraErrorTexts = undefined;
      throw error;
    },
  );
  return cameraErrorTexts;
}

let followsDevice = true;
let isSyncing = false;

// A change that the sync below didn't ask for is the user's own choice, and holds until the app ends.
i18n.on('languageChanged', () => {
  if (!isSyncing) followsDevice = false;
});

/** Brings the texts in line with the phone's language, unless the user has picked one in the running app. */
export async function syncDeviceLanguage(): Promise<void> {
  if (!followsDevice || isSyncing) return;
  const language = getDeviceLanguage();
  if (language === i18n.language) return;
  isSyncing = true;
  try {
    await i18n.changeLanguage(language);
  } finally {
    isSyncing = false;
  }
}

export default i18n;

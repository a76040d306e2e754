import i18n from 'i18next';
import { initReactI18next } from 'react-i18next';
import { getDeviceLocale } from '@/platform/locale';
import enCommon from './locales/en/common.json';
import enSmartHome from './locales/en/smartHome.json';
import zhCommon from './locales/zh/common.json';
import zhSmartHome from './locales/zh/smartHome.json';

export type InterfaceLanguage = 'en' | 'zh';

function getDeviceLanguage(): InterfaceLanguage {
  return getDeviceLocale().language === 'zh' ? 'zh' : 'en';
}

void i18n.use(initReactI18next).init({
  resources: {
    en: { common: enCommon, smartHome: enSmartHome },
    zh: { common: zhCommon, smartHome: zhSmartHome },
  },
  lng: getDeviceLanguage(),
  fallbackLng: 'en',
  ns: ['common', 'smartHome'],
  defaultNS: 'common',
  // Smart-home texts are keyed by whole sentences, and those may hold a colon.
  nsSeparator: false,
  interpolation: { escapeValue: false },
  initAsync: false,
  // Screens with texts that load on demand draw again when these arrive.
  react: { useSuspense: false, bindI18nStore: 'added' },
});

type TextTables = readonly { namespace: string; en: object; zh: object }[];

/** Loads text tables once; a failed load may be tried again. */
function loadOnce(load: () => Promise<TextTables>): () => Promise<void> {
  let loading: Promise<void> | null = null;
  return () => {
    loading ??= load().then(
      (tables) => {
        for (const { namespace, en, zh } of tables) {
          i18n.addResourceBundle('en', namespace, en);
          i18n.addResourceBundle('zh', namespace, zh);
        }
      },
      (error: unknown) => {
        loading = null;
        throw error;
      },
    );
    return loading;
  };
}

/** The namespaces "privacy-policy" and "user-protocol", which only the legal pages show. */
export const loadLegalTexts = loadOnce(async () => {
  const [enPolicy, zhPolicy, enProtocol, zhProtocol] = await Promise.all([
    import('./locales/en/privacy-policy.json'),
    import('./locales/zh/privacy-policy.json'),
    import('./locales/en/user-protocol.json'),
    import('./locales/zh/user-protocol.json'),
  ]);
  return [
    { namespace: 'privacy-policy', en: enPolicy.default, zh: zhPolicy.default },
    { namespace: 'user-protocol', en: enProtocol.default, zh: zhProtocol.default },
  ];
});

/** The namespace "ys7ErrorCodes", needed only once a camera reports an error. */
export const loadCameraErrorTexts = loadOnce(async () => {
  const [en, zh] = await Promise.all([import('./locales/en/ys7ErrorCodes.json'), import('./locales/zh/ys7ErrorCodes.json')]);
  return [{ namespace: 'ys7ErrorCodes', en: en.default, zh: zh.default }];
});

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

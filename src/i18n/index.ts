import i18n from 'i18next';
import { initReactI18next } from 'react-i18next';
import { getDeviceLocale } from '@/platform/locale';
import { languageCodes, languages, toLanguageCode, type Language } from './languages';

const getDeviceLanguage = () => toLanguageCode(getDeviceLocale().language);

/** What a table's first use evaluates: a start meets one language and no legal texts. */
const makeTables = ({ texts, legalTexts }: (typeof languages)[Language]) => ({
  get common() {
    return texts().common;
  },
  get smartHome() {
    return texts().smartHome;
  },
  get 'privacy-policy'() {
    return legalTexts().privacyPolicy;
  },
  get 'user-protocol'() {
    return legalTexts().userProtocol;
  },
});

void i18n.use(initReactI18next).init({
  resources: Object.fromEntries(languageCodes.map((code) => [code, makeTables(languages[code])])),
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
  cameraErrorTexts ??= Promise.all(
    languageCodes.map(async (code) => i18n.addResourceBundle(code, 'ys7ErrorCodes', (await languages[code].cameraErrors()).default)),
  ).then(
    () => {},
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

/*
 * Tests how the interface language is chosen and how texts are looked up, with the real tables and
 * a phone whose language each test sets. Nearly every test goes through start, which loads the
 * module afresh. What it returns must then be used together, since syncDeviceLanguage and
 * loadCameraErrorTexts keep their state in that one copy of the module.
 */
import { describe, expect, it, vi } from 'vitest';
import { languageCodes } from './languages';

/**
 * Hoisted because vi.mock is moved above the imports, and its factory needs this object. The tests
 * change the field later, and getDeviceLocale reads it at each call.
 */
const device = vi.hoisted(() => ({ language: 'en' }));
vi.mock('@/platform/locale', () => ({
  getDeviceLocale: () => ({ language: device.language, region: null, timeZone: null }),
}));

/**
 * The language has to be set before the import, as the module reads it while it loads. Without the
 * reset, an earlier test's pick would still keep the texts from following the phone.
 */
async function start(language: string) {
  vi.resetModules();
  device.language = language;
  const texts = await import('./index');
  return { ...texts, i18n: texts.default };
}

describe('the interface language', () => {
  it.each([
    ['zh', 'zh'],
    ['en', 'en'],
    ['xx', 'en'],
    ['', 'en'],
  ])('starts for a phone set to "%s" as %s', async (language, expected) => {
    const { i18n } = await start(language);
    expect(i18n.language).toBe(expected);
  });

  it('follows the phone until the user picks a language', async () => {
    const { i18n, syncDeviceLanguage } = await start('en');
    device.language = 'zh';
    // The second call comes while the first is still changing the language and returns at once.
    // The change must not count as the user's pick, or the switch back to English below would
    // fail.
    await Promise.all([syncDeviceLanguage(), syncDeviceLanguage()]);
    expect(i18n.language).toBe('zh');
    device.language = 'en';
    await syncDeviceLanguage();
    expect(i18n.language).toBe('en');

    await i18n.changeLanguage('zh');
    await syncDeviceLanguage();
    expect(i18n.language).toBe('zh');
  });

  it('stops following the phone once the user picks the language that is already shown', async () => {
    const { i18n, syncDeviceLanguage } = await start('en');
    // The language stays the same, yet the event is sent, and that alone ends the following.
    await i18n.changeLanguage('en');
    device.language = 'zh';
    await syncDeviceLanguage();
    expect(i18n.language).toBe('en');
  });
});

describe('texts', () => {
  const languages = ['en', 'zh'];

  it('count in both languages', async () => {
    const { i18n } = await start('en');
    // English needs its singular for 1 only: 0 and 12 share the other form. Chinese reads alike
    // for all three.
    const count = (lng: string) => [0, 1, 12].map((value) => i18n.t('security.status.alarmCount', { lng, count: value }));
    expect(languages.map(count)).toEqual([
      ['0 alarms', '1 alarm', '12 alarms'],
      ['0条告警', '1条告警', '12条告警'],
    ]);
  });

  // These keys hold colons, dots and placeholders, which a lookup could take for separators. The
  // name with its angle brackets and ampersand must come out unescaped.
  it.each([
    ['请依次检查:', 'Please check:', '请依次检查:'],
    ['连接中...', 'Connecting...', '连接中...'],
    ['配置房间', 'Assign Rooms', '分配房间'],
    ['smartLock.filter.alarm', 'Security Alerts', '安全告警'],
    ['确定删除「{{name}}」吗？', 'Delete "<Lamp> & Co"?', '确定删除「<Lamp> & Co」吗？'],
  ])('find the smart-home key "%s" whole', async (key, english, chinese) => {
    const { i18n } = await start('en');
    expect(languages.map((lng) => i18n.t(key, { lng, ns: 'smartHome', name: '<Lamp> & Co' }))).toEqual([english, chinese]);
  });

  it('may be empty, and leave out what the caller does not know', async () => {
    const { i18n } = await start('en');
    expect(i18n.t('sections.contact.intro', { ns: 'privacy-policy' })).toBe('');
    // The text has one more placeholder than the call fills; it becomes empty, and the space
    // before it stays.
    expect(i18n.t('scene.latestLogText', { name: 'Home Mode' })).toBe('Home Mode ');
  });

  it('of camera errors come on demand, once', async () => {
    const { i18n, loadCameraErrorTexts } = await start('zh');
    const onAdded = vi.fn();
    i18n.store.on('added', onAdded);
    const read = () => i18n.t('110002', { ns: 'ys7ErrorCodes' });
    // Before the load, a lookup gives back the key itself.
    expect(read()).toBe('110002');
    await Promise.all([loadCameraErrorTexts(), loadCameraErrorTexts()]);
    expect(read()).toBe('accessToken异常或过期');
    // One bundle is added per language. Two loads at once share one promise; otherwise the count
    // would be twice as high.
    expect(onAdded).toHaveBeenCalledTimes(languageCodes.length);
  });
});

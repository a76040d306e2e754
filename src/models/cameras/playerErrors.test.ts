import { beforeAll, expect, it } from 'vitest';
import i18n, { loadCameraErrorTexts } from '@/i18n';
import {
  formatPlayerError,
  getPlayerFailure,
  getPlayerMessageType,
  isAccessTokenInvalidError,
  isCameraOfflinePlayerError,
  isCameraOfflineStatus,
  isWrongVerifyError,
} from './playerErrors';

beforeAll(() => loadCameraErrorTexts());

it.each([
  [{ message: 'stopPlayback', code: 103 }, 'stop', 'stop'],
  [{ code: '201' }, 'ended', 'other'],
  [{ code: 206 }, 'error', 'other'],
  [{ code: 13 }, 'other', 'ended'],
  [{ code: 'text' }, 'other', 'other'],
] as const)('tells what kind of message %o is', (message, android, ios) => {
  expect([getPlayerMessageType(message, 'android'), getPlayerMessageType(message, 'ios')]).toEqual([android, ios]);
});

it('finds the failure behind an error message', () => {
  expect(getPlayerFailure({ code: 103, arg1: '400036' })).toEqual({ code: 400036, arg1: '400036' });
  expect(getPlayerFailure({ code: 103, arg1: 0 })).toEqual({ code: 103, arg1: 0 });
});

it('knows an offline camera by its status, and an offline failure by its code or words', () => {
  expect([0, '0', '00', false, 1, undefined].map(isCameraOfflineStatus)).toEqual([true, true, false, false, false, false]);
  const failures = [
    undefined,
    { errorCode: 102003 },
    { code: ' 380121 ' },
    { code: 110002, message: 'Camera OFFLINE' },
    { code: '', errorCode: 102003 },
    { code: 360012 },
  ];
  expect(failures.map(isCameraOfflinePlayerError)).toEqual([false, true, true, true, false, false]);
});

it('describes a failure in the language that the app speaks', async () => {
  await i18n.changeLanguage('en');
  expect(formatPlayerError(undefined)).toEqual({ code: 'Unknown', message: '', description: 'Unknown player error' });
  expect(formatPlayerError({ code: 102003, error: ' lost ' })).toEqual({ code: '102003', message: 'lost', description: 'Device is offline' });
  await i18n.changeLanguage('zh');
  expect(formatPlayerError({ code: 102003 }).description).toBe('设备不在线');
  expect(formatPlayerError({ code: 'E1' })).toMatchObject({ code: 'E1', description: '未知的播放器错误' });
});

it.each([
  [{ code: '400036' }, true, false],
  [{ verifyCodeError: true }, true, false],
  [{ message: 'Error: CODE did not verify' }, true, false],
  [{ errorCode: '110002' }, false, true],
  [{ error: 'AccessToken has expired' }, false, true],
  [{ message: 'accessToken' }, false, false],
  [undefined, false, false],
])('tells a wrong code and an ended token apart: %o', (failure, isWrongCode, isTokenOver) => {
  expect([isWrongVerifyError(failure), isAccessTokenInvalidError(failure)]).toEqual([isWrongCode, isTokenOver]);
});

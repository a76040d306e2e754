/*
 * Puts search problems and connection errors into words and shows them as toasts. Searches are
 * told by the problem's kind, with texts that the caller may swap for another set; connections are
 * told by the error's code. The texts double as translation keys, so they pass through the
 * caller's t before they are shown.
 */
import type { TFunction } from 'i18next';
import { showToast } from '@/stores/toast';
import type { SearchProblem } from './deviceSearch';

/** What to do about a missing permission. */
export const refusalAdvice = { refused: '请开启蓝牙权限', noLocation: '请在系统设置中允许使用确切位置，否则无法搜索附近设备' };

type Texts = { off: string; failed: string; unavailable: string; missing: string };

/**
 * Also compared by identity in tellSearchProblem: with this very object a failed search shows its
 * own message first, and the general text if that is empty. A copy with equal texts would lose
 * that.
 */
const chargerTexts: Texts = {
  off: '请先开启手机蓝牙',
  failed: '蓝牙搜索失败',
  unavailable: '蓝牙模块不可用，请重新构建App',
  missing: '当前App未包含蓝牙原生模块，请重新构建并安装App',
};
/**
 * The last two texts are equal, so isMissing makes no visible difference with this set.
 */
export const shellyTexts: Texts = {
  off: '请开启蓝牙',
  failed: '蓝牙搜索失败，请重试',
  unavailable: '当前版本暂不支持蓝牙配网，请联系工作人员',
  missing: '当前版本暂不支持蓝牙配网，请联系工作人员',
};

/** Tells why no device can be looked for. */
export function tellSearchProblem(problem: SearchProblem, t: TFunction<'smartHome'>, texts = chargerTexts) {
  const warn = (text: string, duration = 2500) => showToast(text, { type: 'warning', duration });
  if (problem.kind === 'refused') warn(t(refusalAdvice[problem.refusal]), 2000);
  else if (problem.kind === 'off') warn(t(texts.off));
  else if (problem.kind === 'failed') showToast((texts === chargerTexts && problem.message) || t(texts.failed), { type: 'error', duration: 2000 });
  else warn(t(problem.isMissing ? texts.missing : texts.unavailable));
}

/** Tells why a device could not be connected. */
export function tellConnectFailure(error: unknown, t: TFunction<'smartHome'>) {
  // The error must be an object, as null or undefined can't be destructured. Without a known code,
  // its message is handed to t as a key, and an empty one becomes '未知错误'.
  const { code, message = '' } = error as { code?: unknown; message?: string };
  if (code === 'timedOut') showToast(t('连接超时，请靠近设备重试'), { type: 'error', duration: 2500 });
  else if (code === 'poweredOff') showToast(t('请先开启手机蓝牙'), { type: 'warning', duration: 2500 });
  else if (code === 'destroyed') showToast(t('蓝牙模块已重置，请重试'), { type: 'warning', duration: 2000 });
  else if (code === 'cancelled') showToast(t('连接已取消'), { duration: 1500 });
  // Some protocols fail with the key of a text.
  else showToast(t('连接失败: ') + t(message || '未知错误'), { type: 'error', duration: 2500 });
}

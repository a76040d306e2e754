import type { TFunction } from 'i18next';
import { showToast } from '@/stores/toast';
import type { SearchProblem } from './deviceSearch';

/** Tells why no device can be looked for. */
export function tellSearchProblem(problem: SearchProblem, t: TFunction<'smartHome'>) {
  const warn = (text: string, duration = 2500) => showToast(text, { type: 'warning', duration });
  if (problem.kind === 'refused') warn(t('请开启蓝牙权限'), 2000);
  else if (problem.kind === 'off') warn(t('请先开启手机蓝牙'));
  else if (problem.kind === 'failed') showToast(problem.message || t('蓝牙搜索失败'), { type: 'error', duration: 2000 });
  else warn(t(problem.isMissing ? '当前App未包含蓝牙原生模块，请重新构建并安装App' : '蓝牙模块不可用，请重新构建App'));
}

/** Tells why a device could not be connected. */
export function tellConnectFailure(error: unknown, t: TFunction<'smartHome'>) {
  const { code, message = '' } = error as { code?: unknown; message?: string };
  if (code === 'timedOut') showToast(t('连接超时，请靠近设备重试'), { type: 'error', duration: 2500 });
  else if (code === 'poweredOff') showToast(t('请先开启手机蓝牙'), { type: 'warning', duration: 2500 });
  else if (code === 'cancelled') showToast(t('连接已取消'), { duration: 1500 });
  // Some protocols fail with the key of a text.
  else showToast(t('连接失败: ') + t(message || '未知错误'), { type: 'error', duration: 2500 });
}

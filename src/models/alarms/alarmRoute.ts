import { toText } from '@/lib/text';

/** The parameters of an alarm's page. */
export const getAlarmDetailRouteParams = (alarmId: unknown) => ({ id: toText(alarmId) });

/** The page of one alarm. */
export const getAlarmRoute = (alarmId: unknown) => ({ pathname: '/page/alarms/[id]' as const, params: getAlarmDetailRouteParams(alarmId) });

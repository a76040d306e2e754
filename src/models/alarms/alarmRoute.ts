import { toText } from '@/lib/text';

/** The parameters of an alarm's page. */
const getAlarmDetailRouteParams = (alarmId: unknown) => ({ id: toText(alarmId) });

/** The page of one alarm. A blank stands for a missing id, or the address would be that of the alarm centre. */
export const getAlarmRoute = (alarmId: unknown) => ({
  pathname: '/page/alarms/[id]' as const,
  params: { id: getAlarmDetailRouteParams(alarmId).id || ' ' },
});

import type { Routes } from './call';

export function createMessages(): Routes {
  return {
    'POST /quonMsg/v1/msgInfo/getUnReadCount': () => ({ unReadCount: 0, unReadAlarmCount: 0 }),
  };
}

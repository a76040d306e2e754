import { formatDayKeyFromTs, toStartEnd, type Zone } from '@/lib/siteTime';

export const formatYmd = (date: Date, zone?: Zone) => formatDayKeyFromTs(date.getTime(), zone);

/** First and last millisecond of the date's day in the zone, or in the phone's own. */
export const dayBoundsMsLocal = (date: Date, zone?: Zone) => toStartEnd('hour', formatYmd(date, zone), undefined, zone);

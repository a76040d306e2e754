/*
 * Shows a paged list of the panel's saved records, by month or by year, for one of two kinds
 * chosen by the route. The screen holds the chosen step and the list below turns it into a query,
 * headings and titles. All dates are worked out in the site's time zone, so a record near midnight
 * falls in the site's month and not the phone's.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DeviceDualSlantedTabs } from '@/components/devicePage/DeviceDualSlantedTabs';
import { AppHeader } from '@/components/ui/AppHeader';
import { PanelStatisticsCard } from '@/components/panel/PanelStatisticsCard';
import { PageBackground } from '@/components/ui/PageBackground';
import { PagedSections } from '@/components/ui/PagedSections';
import { useTextParams } from '@/hooks/useTextParams';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { formatDayKeyFromTs } from '@/lib/siteTime';
import { panelNumber, type PanelBill } from '@/models/panel/panel';
import { periodId, usePanelPeriods, type PanelHistoryKind } from '@/queries/panel';
import { useSiteStore } from '@/stores/site';
import { usePanelRoute } from './usePanelRoute';

const OWN = 'device-v2.smartPanel.current';

/** What the panel has saved, or kept supplied, month by month or year by year. */
export function PanelStatisticsHistoryScreen() {
  const { t } = useTranslation();
  // Anything but 'backup', including a missing parameter, means 'bill', so the page can open
  // without one. The value also becomes part of the translation keys.
  const kind: PanelHistoryKind = useTextParams<'kind'>().kind === 'backup' ? 'backup' : 'bill';
  // The step is also the key of Periods, so changing tabs mounts a new list, and state held in the
  // monthly one does not carry over to the yearly one.
  const [step, setStep] = useState<'month' | 'year'>('month');
  return (
    <PageBackground>
      <AppHeader title={t(`${OWN}.${kind}History`)} />
      <DeviceDualSlantedTabs
        tabs={[
          { key: 'month', label: t(`${OWN}.byMonth`) },
          { key: 'year', label: t(`${OWN}.byYear`) },
        ]}
        activeTab={step}
        onTabChange={(key) => setStep(key === 'year' ? 'year' : 'month')}
      />
      <Periods key={step} kind={kind} isYearly={step === 'year'} />
    </PageBackground>
  );
}

function Periods({ kind, isYearly }: { kind: PanelHistoryKind; isYearly: boolean }) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const list = usePanelPeriods(usePanelRoute(), kind, isYearly);

  // Gives an empty string when the timestamp is missing or 0. Both label functions rely on that
  // being falsy.
  const getDay = ({ timestamp }: PanelBill) => {
    const time = panelNumber(timestamp);
    return time ? formatDayKeyFromTs(time, siteTimezone) : '';
  };
  // Takes the first four characters of the day key, so 2024-05-01 gives 2024. An empty key stays
  // empty and leads to the empty text.
  const getYear = (record: PanelBill) => {
    const year = getDay(record).slice(0, 4);
    return year ? t(`${OWN}.yearLabel`, { year }) : DEVICE_EMPTY_TEXT;
  };
  // 2024-05-01 splits into year 2024 and month 05. Splitting an empty string gives one empty part,
  // so testing the year is enough and an undefined month never reaches the label.
  function getMonth(record: PanelBill) {
    const [year, month] = getDay(record).split('-');
    return year ? t(`${OWN}.monthLabel`, { year, month }) : DEVICE_EMPTY_TEXT;
  }
  // Monthly records are grouped under year headings. Yearly ones get none, because each card's
  // title is already the year.
  return (
    <PagedSections
      list={list}
      idOf={periodId}
      headingOf={isYearly ? undefined : getYear}
      emptyText={t('device-v2.info.noData')}
      endText={t(`${OWN}.noMore`)}
      contentStyle={{ paddingBottom: bottom + 32 }}
      gap={16}
      renderItem={(record) => (
        <PanelStatisticsCard
          kind={kind}
          data={record}
          annual={isYearly}
          title={isYearly ? getYear(record) : getMonth(record)}
          subtitle={t(`${OWN}.${kind}${isYearly ? 'Year' : 'Month'}Record`)}
        />
      )}
    />
  );
}

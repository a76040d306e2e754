/*
 * Runs the queries for one smart panel and hands each answer to the card that shows it. The
 * indicators are fetched here because both the flow card and the strategy card need them. Bill and
 * backup have separate queries, each passed whole to its own statistics card.
 */
import { View } from 'react-native';
import { useNavigateOnce } from '@/hooks/navigation';
import { toPanelParams, usePanelBackup, usePanelBill, usePanelIndicators, usePanelPorts, type PanelHistoryKind, type PanelId } from '@/queries/panel';
import { PanelEnergyFlow } from './PanelEnergyFlow';
import { PanelStatisticsCard } from '@/components/panel/PanelStatisticsCard';
import { PanelStrategyCard } from './PanelStrategyCard';

type Props = {
  request: PanelId;
  /** Lights run only while someone can see them. */
  animationEnabled: boolean;
};

/** A smart panel in the site's overview: its flows, what it saves, and how it runs. */
export function PanelOverviewSection({ request, animationEnabled }: Props) {
  const navigate = useNavigateOnce();
  const indicators = usePanelIndicators(request);
  const ports = usePanelPorts(request);
  const bill = usePanelBill(request);
  const backup = usePanelBackup(request);
  // Called while rendering, it only returns a handler; navigation happens when that handler runs.
  // openHistory('bill') thus gives a callback that opens the history page with the panel's
  // parameters and the kind 'bill'.
  const openHistory = (kind: PanelHistoryKind) => () =>
    navigate({ pathname: '/page/devices-v2/devices/smartPanel/statisticsHistory', params: { ...toPanelParams(request), kind } });
  return (
    <View style={{ gap: 24 }}>
      <PanelEnergyFlow ports={ports} indicators={indicators.data} request={request} animationEnabled={animationEnabled} />
      <PanelStatisticsCard kind="bill" data={bill.data} query={bill} onHistory={openHistory('bill')} />
      <PanelStatisticsCard kind="backup" data={backup.data} query={backup} onHistory={openHistory('backup')} />
      <PanelStrategyCard indicators={indicators} request={request} />
    </View>
  );
}

/*
 * Lays out the overview of one panel as two tabs: its structure, drawn either as a circuit or as a
 * picture, and its operating status. The queries are held here rather than in the views, and
 * `live` hands the same port and contact results to whichever view is shown. The chosen tab, the
 * chosen drawing and the measured height are state of this component, so they outlast the view
 * that is being swapped out.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { PillChoice } from '@/components/chartControls/PillChoice';
import { DeviceDualSlantedTabs } from '@/components/devicePage/DeviceDualSlantedTabs';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { colors } from '@/lib/colors';
import { getPanelPhase, getPanelStatus } from '@/models/panel/panel';
import { joinStates } from '@/queries/asked';
import { refreshPanel, usePanelBrief, usePanelContacts, usePanelIndicators, usePanelPorts } from '@/queries/panel';
import { usePull } from '@/queries/useLiveQuery';
import { OperatingStatus } from './OperatingStatus';
import { PanelCircuit } from './PanelCircuit';
import { StructureDiagramCard } from './StructureDiagramCard';
import { usePanelRoute } from './usePanelRoute';

type InnerTab = 'structure' | 'operating';
type Structure = 'topology' | 'physical';

/** How the panel is wired, and how it runs. */
export function SmartPanelOverviewTab() {
  const { t } = useTranslation();
  const panel = usePanelRoute();
  const [tab, setTab] = useState<InnerTab>('structure');
  // Kept apart from the tab: whoever looks at the operating status and comes back finds the
  // drawing chosen before.
  const [view, setView] = useState<Structure>('topology');
  // Stays 0 until the scroll view has been laid out. The circuit waits for that, because it fits
  // its drawing to the height it is given.
  const [height, setHeight] = useState(0);
  const indicators = usePanelIndicators(panel);
  const ports = usePanelPorts(panel);
  const contacts = usePanelContacts(panel);
  const { data: brief } = usePanelBrief(panel);
  const pull = usePull(() => refreshPanel(panel));

  const own = (key: string) => t(`device-v2.smartPanel.current.${key}`);
  // Only a status of 'offline' withholds the readings. Any other answer, also one that isn't
  // 'online', lets the views show what the ports and contacts tell.
  const live = { ports, contacts, canDisplayData: getPanelStatus(indicators.data) !== 'offline' };
  // The brief isn't joined in, so the veil over the drawings doesn't wait for the phase that the
  // picture takes from it.
  const isLoading = joinStates([indicators, ports, contacts]) === 'loading';
  // The key changes with the tab and the drawing, so each choice mounts a new scroll view that
  // starts at the top. The 22 taken off the height are the paddings of the structure tab, 10 above
  // and 12 below: a view 600 high leaves 578 for the circuit, which can then fit without
  // scrolling.
  return (
    <View style={{ flex: 1 }}>
      <DeviceDualSlantedTabs
        tabs={[
          { key: 'structure', label: own('internalStructure') },
          { key: 'operating', label: own('operatingStatus') },
        ]}
        activeTab={tab}
        onTabChange={(key) => setTab(key as InnerTab)}
      />
      {tab === 'structure' && (
        <View style={{ alignItems: 'flex-end', paddingHorizontal: 16, paddingBottom: 4 }}>
          <PillChoice
            look="track"
            value={view}
            options={[
              { key: 'topology', label: own('topology') },
              { key: 'physical', label: own('physical') },
            ]}
            onChange={setView}
          />
        </View>
      )}
      <View style={{ flex: 1 }}>
        <ScrollView
          key={`${tab} ${view}`}
          // Nothing in the drawings takes the focus: without it they couldn't be scrolled by key.
          tabIndex={0}
          style={{ flex: 1 }}
          onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
          refreshControl={<RefreshControl {...pull} tintColor={colors.accent} />}
          contentContainerStyle={{ gap: 24, paddingHorizontal: 16, paddingTop: 10, paddingBottom: tab === 'structure' ? 12 : 32 }}
        >
          {tab === 'operating' ? (
            <OperatingStatus panel={panel} indicators={indicators} {...live} />
          ) : view === 'topology' ? (
            height > 0 && <PanelCircuit {...live} availableHeight={height - 22} />
          ) : (
            <StructureDiagramCard {...live} phase={getPanelPhase(brief)} />
          )}
        </ScrollView>
        {/* What isn't known yet must not look like what nobody knows. */}
        {tab === 'structure' && isLoading && (
          <View
            role="status"
            aria-label={t('common.loading')}
            style={[StyleSheet.absoluteFill, { alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(37,42,52,0.72)' }]}
          >
            <CupertinoActivityIndicator color={colors.accent} />
          </View>
        )}
      </View>
    </View>
  );
}

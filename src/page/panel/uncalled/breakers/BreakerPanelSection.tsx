/*
 * Switches between the drawn panel and the data list of the same modules, starting with the
 * drawing. The drawing waits for both lists before it picks a module, while the list shows each
 * half as it comes.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeviceDualSlantedTabs } from '@/components/devicePage/DeviceDualSlantedTabs';
import { BreakerDataList, type BreakerLists } from './BreakerDataList';
import { SmartPanelModel } from './SmartPanelModel';

/** The panel's breakers and relays, as they stand in it or as a list. */
export function BreakerPanelSection(lists: BreakerLists) {
  const { t } = useTranslation();
  // Only the active view is mounted, so a module chosen in the drawing is forgotten on a visit to
  // the list.
  const [tab, setTab] = useState('panel');
  return (
    <View style={{ gap: 12 }}>
      <DeviceDualSlantedTabs
        tabs={[
          { key: 'panel', label: t('device-v2.smartPanel.breakers.modelPanel') },
          { key: 'list', label: t('device-v2.smartPanel.breakers.dataList') },
        ]}
        activeTab={tab}
        onTabChange={setTab}
      />
      {tab === 'panel' ? (
        <SmartPanelModel breakers={lists.breakers} relays={lists.relays} selectionReady={!lists.breakerLoading && !lists.relayLoading} />
      ) : (
        <BreakerDataList {...lists} />
      )}
    </View>
  );
}

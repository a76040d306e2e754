import { Fragment, useState, type ReactNode } from 'react';
import { View } from 'react-native';
import { PageBackground } from '../ui/PageBackground';
import { DeviceDetailTabs } from './DeviceDetailTabs';
import { AppHeader } from '../ui/AppHeader';

export type DevicePageTab = { key: string; label: string; render: () => ReactNode };

type Props = {
  title: string;
  /** The page opens with the first. Only the chosen tab exists: a tab chosen again begins anew. */
  tabs: readonly DevicePageTab[];
  /** What can be done with the device, such as a `DeviceActionMenu`. */
  menu?: ReactNode;
  /** Dialogs that belong to the whole page. */
  children?: ReactNode;
};

/** The frame of every device's page: header, the chosen tab, and the tabs at the lower edge. */
export function DevicePage({ title, tabs, menu, children }: Props) {
  const [activeTab, setActiveTab] = useState(tabs[0]!.key);
  return (
    <PageBackground>
      <AppHeader title={title} rightSlot={menu} />
      <View role="tabpanel" style={{ flex: 1 }}>
        <Fragment key={activeTab}>{tabs.find(({ key }) => key === activeTab)?.render()}</Fragment>
      </View>
      <DeviceDetailTabs tabs={tabs} activeTab={activeTab} onTabChange={setActiveTab} />
      {children}
    </PageBackground>
  );
}

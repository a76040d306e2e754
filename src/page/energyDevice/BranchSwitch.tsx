/*
 * Shows a meter's branches as a row of pills and reports the key of the one tapped. The choice
 * itself is held by the parent, so a tap shows here once the parent passes the new key back.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DEVICE_V2_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { TabRow } from '@/components/ui/TabRow';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import type { MeterBranch } from '@/models/energyDevices/meterBranches';

type Props = { branches: readonly MeterBranch[]; chosenKey?: string; onChange: (key: string) => void };

/** Chooses one of the circuits that a meter measures; a meter of one circuit has nothing to choose. */
export function BranchSwitch({ branches, chosenKey, onChange }: Props) {
  const { t } = useTranslation();
  // Stands after the translation hook, because hooks must run in the same order on every render.
  if (branches.length < 2) return null;
  // A missing or outdated key falls back to the first branch, which exists since there are at
  // least two here.
  const chosen = branches.find(({ key }) => key === chosenKey) ?? branches[0]!;
  return (
    <TabRow
      tabs={branches.map(({ key }) => ({ key, label: t('device-v2.data.branch', { value: key }) }))}
      activeTab={chosen.key}
      onTabChange={onChange}
      style={{ gap: 12 }}
      renderTab={({ label }, isSelected) => (
        <View
          style={{
            minHeight: 44,
            alignItems: 'center',
            justifyContent: 'center',
            paddingHorizontal: 12,
            borderRadius: 22,
            backgroundColor: isSelected ? colors.highlight : DEVICE_V2_SURFACE_BG,
          }}
        >
          <Text kind="label" strong={isSelected} textAlign="center">
            {label}
          </Text>
        </View>
      )}
    />
  );
}

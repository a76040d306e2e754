/*
 * Fills the place of a device list that has nothing in it with a round icon, a title, an
 * explanation and a button that leads to the shop's web view. The kind given by the caller picks
 * one entry of a table, and that entry supplies the icon and both translation keys.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { SecurityNodeIcon } from './SecurityNodeIcon';

/**
 * The keys of this table are the allowed values of the kind prop, so a new kind needs only a new
 * entry. "as const" keeps the icon names literal instead of widening them to string.
 */
const texts = {
  video: { icon: 'video', title: 'security.pages.access.noCameraTitle', description: 'security.pages.access.noCameraDescription' },
  entrance: { icon: 'entrance', title: 'security.pages.access.noEntranceTitle', description: 'security.pages.access.noEntranceDescription' },
  fire: { icon: 'fire', title: 'security.pages.fire.noDeviceTitle', description: 'security.pages.fire.noDeviceDescription' },
} as const;

/** Nothing protects this part of the home yet; the shop is a tap away. */
export function SecurityDeviceEmptyState({ kind, compact = false }: { kind: keyof typeof texts; compact?: boolean }) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const { icon, title, description } = texts[kind];
  // On its own the block is at least 500 high and centres its content; compact drops that height
  // and cuts the padding from 24 to 16, to fit among other content.
  return (
    <View style={{ minHeight: compact ? undefined : 500, alignItems: 'center', justifyContent: 'center', gap: 12, padding: compact ? 16 : 24 }}>
      <View style={{ width: 72, height: 72, borderRadius: 36, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.card }}>
        <SecurityNodeIcon type={icon} color={colors.pictogram} width={34} height={34} />
      </View>
      <Text strong textAlign="center">
        {t(title)}
      </Text>
      <Text kind="label" tone="secondary" textAlign="center">
        {t(description)}
      </Text>
      <Button label={t('security.pages.common.goPurchase')} onPress={() => navigate('/page/webview/ecology')} />
    </View>
  );
}

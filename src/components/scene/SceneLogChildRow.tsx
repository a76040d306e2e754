/*
 * Draws one step of a run as a row: an icon, the name with detail and optional note, and on the
 * right the outcome above the time. It holds no state; the item's status picks label, icon and
 * colour together from one table.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import type { SceneLogChildItem, SceneStepState } from '@/models/scenes/sceneRuns';
import { Icon, type IconName } from '../ui/Icon';
import { Text } from '../ui/Text';

/**
 * The `Record` type makes the compiler demand an entry for each step state. Labels are translation
 * keys, not words, so they are translated at render and follow a change of language.
 */
const looks: Record<SceneStepState, { label: string; icon: IconName; color: string }> = {
  success: { label: 'scene.executeSuccess', icon: 'check-circle', color: '#1dc21f' },
  failed: { label: 'scene.executeFailed', icon: 'close-circle', color: '#ff4d4f' },
  skipped: { label: 'scene.executeSkipped', icon: 'minus-circle-outline', color: '#f7b33a' },
  abnormal: { label: 'scene.executeAbnormal', icon: 'alert-circle', color: colors.bad },
  pending: { label: 'scene.executePending', icon: 'clock-outline', color: '#8E8E93' },
};

/** What one device did in a run. */
export function SceneLogChildRow({ item }: { item: SceneLogChildItem }) {
  const { t } = useTranslation();
  // Icon and outcome text share this colour, so they can't disagree.
  const { label, icon, color } = looks[item.status];
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
      <Icon name={icon} size={22} color={color} />
      <View style={{ flex: 1 }}>
        <Text kind="label">{item.name}</Text>
        <Text kind="caption" tone="secondary">
          {item.detail}
        </Text>
        {item.note ? (
          <Text kind="caption" tone="secondary">
            {item.note}
          </Text>
        ) : null}
      </View>
      <View style={{ maxWidth: '45%', alignItems: 'flex-end' }}>
        <Text kind="caption" strong color={color} textAlign="right">
          {t(label)}
        </Text>
        <Text kind="caption" tone="secondary" figures>
          {item.time}
        </Text>
      </View>
    </View>
  );
}

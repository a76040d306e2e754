import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { SmartHomeDevicePicture } from '@/components/devicePictures/DeviceVisualImage';
import { Card } from '@/components/ui/Card';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { sceneActionDisplayText, type SceneActionDraft } from '@/models/scenes/sceneActions';
import { resolveSceneActionImageSource } from './sceneActionImage';

/** What one device does in a scene. */
export function ActionCard({ item, onRemove }: { item: SceneActionDraft; onRemove?: () => void }) {
  const { t } = useTranslation();
  const [title, subtitle, device] = [item.title, item.subtitle, item.deviceText].map(sceneActionDisplayText);
  return (
    <Card style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 }}>
      <SmartHomeDevicePicture name={resolveSceneActionImageSource(item)} size={44} />
      <View style={{ flex: 1, gap: 2 }}>
        {title ? <Text strong>{title}</Text> : null}
        {subtitle ? (
          <Text kind="label" tone="secondary">
            {subtitle}
          </Text>
        ) : null}
        {device ? (
          <Text kind="caption" tone="accent">
            {device}
          </Text>
        ) : null}
      </View>
      {onRemove && (
        <IconButton
          icon="minus-circle-outline"
          color={colors.remove}
          label={[t('common.delete'), title, subtitle].filter(Boolean).join(', ')}
          onPress={onRemove}
        />
      )}
    </Card>
  );
}

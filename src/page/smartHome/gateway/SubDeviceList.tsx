import { useTranslation } from 'react-i18next';
import { FlatList, View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { LoadState } from '@/components/ui/LoadState';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { firstText } from '@/lib/read';
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { readDeviceId } from '@/models/smartHome/records';
import type { Asked } from '@/queries/asked';
import { DeviceCardChrome } from '../deviceCard/CardWrapper';

type Props = {
  query: Asked & { data?: Loose[] };
  /** The gateway still listens for devices: an empty list only means not yet. */
  isSearching?: boolean;
  /** Makes the rows a choice. */
  chosenIds?: string[];
  onToggle?: (device: Loose) => void;
  onRename: (device: Loose) => void;
  onDelete?: (device: Loose) => void;
};

/** Devices that joined through a gateway, or that want to. */
export function SubDeviceList({ query, isSearching = false, chosenIds = [], onToggle, onRename, onDelete }: Props) {
  const { t } = useTranslation('smartHome');
  const { data: devices = [], state, error } = query;
  // Nothing found means little while the gateway can't be asked.
  const question = { ...query, state: isSearching && error ? ('failed' as const) : state };

  const empty = (
    <LoadState of={question} failureText={t(isSearching ? '设备获取失败' : '获取设备列表失败')}>
      {isSearching ? (
        <View role="status" style={{ alignItems: 'center', gap: 12, padding: 32 }}>
          <Icon name="access-point" size={48} color={colors.accent} />
          <Text tone="secondary">{t('正在搜索设备...')}</Text>
        </View>
      ) : (
        <Text tone="secondary" textAlign="center" padding={32}>
          {t('暂无已添加设备')}
        </Text>
      )}
    </LoadState>
  );

  return (
    <DeviceCardChrome style={{ flex: 1 }} innerStyle={{ flex: 1 }}>
      <FlatList
        data={devices}
        keyExtractor={(device, index) => readDeviceId(device) || String(index)}
        extraData={chosenIds}
        ListHeaderComponent={!isSearching && devices.length > 0 ? <Text strong>{t('已添加设备')}</Text> : null}
        ListEmptyComponent={empty}
        renderItem={({ item }) => {
          const name = toText(item.deviceName);
          const about = <SubDeviceTexts name={name} about={[firstText(item.typeName, item.deviceTypeName), firstText(item.assetNo, item.sn)]} />;
          const isChosen = chosenIds.includes(readDeviceId(item));
          return (
            <View
              style={{
                minHeight: 64,
                flexDirection: 'row',
                alignItems: 'center',
                gap: 16,
                paddingVertical: 8,
                borderBottomWidth: 1,
                borderBottomColor: colors.line,
              }}
            >
              {onToggle ? (
                <Touchable role="checkbox" aria-checked={isChosen} label={name} onPress={() => onToggle(item)} style={{ flex: 1 }}>
                  <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
                    <Icon name={isChosen ? 'checkbox-marked' : 'checkbox-blank-outline'} color={isChosen ? colors.accent : colors.quiet} />
                    {about}
                  </View>
                </Touchable>
              ) : (
                about
              )}
              <IconButton icon="pencil" label={`${t('修改名称')}: ${name}`} size={20} onPress={() => onRename(item)} />
              {onDelete && (
                <IconButton icon="trash-can-outline" label={`${t('删除设备')}: ${name}`} size={20} color={colors.remove} onPress={() => onDelete(item)} />
              )}
            </View>
          );
        }}
      />
    </DeviceCardChrome>
  );
}

const SubDeviceTexts = ({ name, about }: { name: string; about: string[] }) => (
  <View style={{ flex: 1, gap: 2 }}>
    <Text strong numberOfLines={1}>
      {name}
    </Text>
    <Text kind="caption" tone="secondary">
      {about.filter(Boolean).join('  ')}
    </Text>
  </View>
);

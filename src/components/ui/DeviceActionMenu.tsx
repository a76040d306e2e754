import { Fragment } from 'react';
import { useTranslation } from 'react-i18next';
import { Pressable, View, type StyleProp, type ViewStyle } from 'react-native';
import { Icon } from './Icon';
import { Popover } from './Popover';
import { Text } from './Text';

type Props = {
  onRenamePress?: () => void;
  onAssignRoomPress?: () => void;
  onRemovePress?: () => void;
  onDeletePress?: () => void;
  triggerStyle?: StyleProp<ViewStyle>;
};

/** What can be done with a device, behind three dots. Only the given actions show. */
export function DeviceActionMenu({ onRenamePress, onAssignRoomPress, onRemovePress, onDeletePress, triggerStyle }: Props) {
  const { t } = useTranslation('smartHome');
  const entries = [
    { key: 'rename', text: '修改名称', color: '#fff', onPress: onRenamePress },
    { key: 'assign-room', text: '配置房间', color: '#fff', onPress: onAssignRoomPress },
    { key: 'remove', text: '移出房间', color: '#fff', onPress: onRemovePress },
    { key: 'delete', text: '删除设备', color: '#ff6961', onPress: onDeletePress },
  ].filter(({ onPress }) => onPress);
  if (entries.length === 0) return null;

  return (
    <Popover
      trigger={({ open }) => (
        <Pressable
          role="button"
          aria-label={t('更多操作')}
          hitSlop={8}
          onPress={(event) => {
            event.stopPropagation();
            open();
          }}
          style={({ pressed }) => [{ width: 40, height: 30, alignItems: 'flex-end', justifyContent: 'center', opacity: pressed ? 0.6 : 1 }, triggerStyle]}
        >
          <Icon name="dots-vertical" color="rgba(255,255,255,0.86)" />
        </Pressable>
      )}
      panelStyle={{ minWidth: 96, borderRadius: 8, borderWidth: 1, borderColor: 'rgba(255,255,255,0.1)', backgroundColor: '#2D3037', overflow: 'hidden' }}
    >
      {(close) =>
        entries.map(({ key, text, color, onPress }, index) => (
          <Fragment key={key}>
            {index > 0 && <View style={{ height: 1, marginHorizontal: 16, backgroundColor: 'rgba(255,255,255,0.12)' }} />}
            <Pressable
              role="menuitem"
              onPress={() => {
                close();
                onPress?.();
              }}
              style={({ pressed }) => [
                { height: 44, minWidth: 96, paddingHorizontal: 16, alignItems: 'center', justifyContent: 'center' },
                pressed && { backgroundColor: 'rgba(255,255,255,0.12)', opacity: 0.72 },
              ]}
            >
              <Text kind="label" strong color={color} numberOfLines={1}>
                {t(text)}
              </Text>
            </Pressable>
          </Fragment>
        ))
      }
    </Popover>
  );
}

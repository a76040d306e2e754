import { Fragment } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { Icon } from './Icon';
import { Popover } from './Popover';
import { Text } from './Text';
import { Touchable } from './Touchable';

type Entry = { key: string; text: string; isDanger?: boolean; onPress?: () => void };

type Props = {
  /** In place of the actions of a device, already in the user's language. */
  entries?: Entry[];
  onRenamePress?: () => void;
  onAssignRoomPress?: () => void;
  onRemovePress?: () => void;
  onDeletePress?: () => void;
  disabled?: boolean;
};

/** What can be done with a device, behind three dots. Only the given actions show. */
export function DeviceActionMenu({ entries: own, onRenamePress, onAssignRoomPress, onRemovePress, onDeletePress, disabled }: Props) {
  const { t } = useTranslation('smartHome');
  const ofDevice: Entry[] = [
    { key: 'rename', text: t('修改名称'), onPress: onRenamePress },
    { key: 'assign-room', text: t('配置房间'), onPress: onAssignRoomPress },
    { key: 'remove', text: t('移出房间'), onPress: onRemovePress },
    { key: 'delete', text: t('删除设备'), isDanger: true, onPress: onDeletePress },
  ];
  const entries = (own ?? ofDevice).filter(({ onPress }) => onPress);
  if (entries.length === 0) return null;

  return (
    <Popover
      label={t('更多操作')}
      trigger={({ open, isOpen }) => (
        <Touchable
          label={t('更多操作')}
          aria-expanded={isOpen}
          disabled={disabled}
          size={{ width: 40, height: 30 }}
          onPress={open}
          style={{ width: 40, height: 30, alignItems: 'flex-end', justifyContent: 'center' }}
        >
          <Icon name="dots-vertical" />
        </Touchable>
      )}
      panelStyle={{ minWidth: 96, borderRadius: 8, borderWidth: 1, borderColor: colors.line, backgroundColor: colors.menu, overflow: 'hidden' }}
    >
      {(close) =>
        entries.map(({ key, text, isDanger, onPress }, index) => (
          <Fragment key={key}>
            {index > 0 && <View style={{ height: 1, marginHorizontal: 16, backgroundColor: colors.line }} />}
            <Touchable
              role="menuitem"
              onPress={() => {
                close();
                onPress?.();
              }}
              style={{ minWidth: 96, paddingHorizontal: 16, alignItems: 'center' }}
            >
              <Text kind="label" strong color={isDanger ? colors.remove : colors.text} numberOfLines={1}>
                {text}
              </Text>
            </Touchable>
          </Fragment>
        ))
      }
    </Popover>
  );
}

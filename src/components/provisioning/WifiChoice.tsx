/*
 * Renders the name and password inputs for one Wi-Fi without keeping either value: both come in as
 * props, and each edit goes out through onChange. With isTyped the name is a free text field;
 * otherwise a select field opens the picker, whose choice is reported the same way. The state held
 * here is just whether the picker is open.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import type { WifiNetwork } from '@/platform/wifi';
import { SelectField } from '../ui/SelectField';
import { Text } from '../ui/Text';
import { TextField } from '../ui/TextField';
import { WifiPickerModal } from './WifiPickerModal';

type Props = {
  networks: WifiNetwork[];
  isLoading: boolean;
  /** There is no list to choose from. */
  isTyped: boolean;
  /**
   * WifiConfig passes '' when the form's name isn't in the present list, so an old name doesn't
   * appear as chosen.
   */
  wifiName: string;
  wifiPwd: string;
  /**
   * Carries just the field that changed, so the parent has to merge it; WifiConfig also empties
   * the password when a different listed network replaces a chosen one.
   */
  onChange: (fields: { wifiName?: string; wifiPwd?: string }) => void;
};

/** The home's Wi-Fi, chosen or typed, and its password. */
export function WifiChoice({ networks, isLoading, isTyped, wifiName, wifiPwd, onChange }: Props) {
  const { t } = useTranslation('smartHome');
  const [isOpen, setOpen] = useState(false);
  return (
    <View style={{ gap: 16 }}>
      {isTyped ? (
        <TextField
          label={t('WiFi名称')}
          placeholder={t('请输入WiFi名称')}
          value={wifiName}
          onChangeText={(text) => onChange({ wifiName: text })}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
        />
      ) : (
        <SelectField
          label={t('WiFi名称')}
          value={isLoading ? '' : wifiName}
          placeholder={t(isLoading ? 'WIFI搜索中..' : '请选择WiFi')}
          busy={isLoading}
          onPress={() => setOpen(true)}
        />
      )}
      <View style={{ gap: 6 }}>
        <TextField
          label={t('WiFi密码')}
          placeholder={t('请输入WiFi密码')}
          value={wifiPwd}
          onChangeText={(text) => onChange({ wifiPwd: text })}
          secure
          autoComplete="off"
        />
        <Text kind="caption" tone="secondary">
          {t('Wi-Fi密码输入错误是最常见的失败原因之一，请仔细检查Wi-Fi密码')}
        </Text>
      </View>
      <WifiPickerModal
        visible={isOpen}
        loading={isLoading}
        wifiList={networks}
        activeWifiName={wifiName}
        onSelect={(name) => {
          // The picker doesn't hide itself after a tap; without this it would stay over the form.
          setOpen(false);
          onChange({ wifiName: name });
        }}
        onClose={() => setOpen(false)}
      />
    </View>
  );
}

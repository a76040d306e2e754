import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { Text } from '../ui/Text';
import { TextField } from '../ui/TextField';
import type { GateState } from './gate';

type Props = {
  state: GateState;
  onType: (password: string) => void;
  onVerify: () => void;
  onSetUp: () => void;
  onCancel: () => void;
};

/** Asks for a site's control password, or leads to where it is set. */
export function ControlPasswordDialog({ state: { isOpen, mode, password, problem, isChecking }, onType, onVerify, onSetUp, onCancel }: Props) {
  const { t } = useTranslation('smartHome');
  const isUnset = mode === 'unset';
  return (
    <AppModal open={isOpen} onRequestClose={isChecking ? undefined : onCancel} contentStyle={{ width: '84%', maxWidth: 360, gap: 16 }}>
      <View style={{ gap: 8 }}>
        <Text role="heading" aria-level={1} kind="title" textAlign="center">
          {t(isUnset ? '未设置控制密码' : '控制密码验证')}
        </Text>
        <Text kind="label" tone="secondary" textAlign="center">
          {t(isUnset ? '本站点还未设置控制密码，请先前往站点详情设置后再控制设备' : '请输入控制密码后继续控制设备')}
        </Text>
      </View>
      {!isUnset && (
        <TextField
          secure
          autoFocus
          value={password}
          onChangeText={onType}
          onSubmitEditing={onVerify}
          submitBehavior="submit"
          placeholder={t('请输入密码')}
          error={problem}
          editable={!isChecking}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
        />
      )}
      <View style={{ flexDirection: 'row', gap: 12 }}>
        <Button kind="secondary" label={t('取消')} disabled={isChecking} onPress={onCancel} style={{ flex: 1 }} />
        {isUnset ? (
          <Button label={t('去设置')} disabled={isChecking} onPress={onSetUp} style={{ flex: 1 }} />
        ) : (
          <Button label={t(isChecking ? '验证中...' : '验证')} busy={isChecking} onPress={onVerify} style={{ flex: 1 }} />
        )}
      </View>
    </AppModal>
  );
}

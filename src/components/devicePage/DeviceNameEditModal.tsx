import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard, View } from 'react-native';
import { useAction } from '@/hooks/useAction';
import { toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import type { Id } from '@/services/api/calls';
import { editDeviceName } from '@/services/api/smartHome';
import { showToast } from '@/stores/toast';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { LengthCounter } from '../ui/LengthCounter';
import { Text } from '../ui/Text';
import { TextField } from '../ui/TextField';

type Props = {
  open: boolean;
  homeId?: Id | null;
  device?: { deviceId?: unknown; deviceName?: unknown; name?: unknown } | null;
  maxLength?: number;
  onRequestClose: () => void;
  onRenamed?: (deviceId: string, name: string) => unknown;
};

/** Gives a device another name. */
export function DeviceNameEditModal({ open, homeId, device, maxLength = 20, onRequestClose, onRenamed }: Props) {
  const { t } = useTranslation('smartHome');
  /** Each opening begins with the device's present name, and only its own save closes it. */
  const [visit, setVisit] = useState({ isOpen: open, number: 0, typed: null as string | null, isChecked: false });
  if (visit.isOpen !== open) setVisit({ isOpen: open, number: visit.number + (open ? 1 : 0), typed: null, isChecked: false });

  const text = visit.typed ?? toText(device?.deviceName ?? device?.name);
  const name = text.trim();
  const problem = !name ? t('请输入设备名称') : name.length > maxLength ? t('validation.nameMaxLength', { ns: 'common', max: maxLength }) : null;

  const save = useAction(
    async (deviceId: string, deviceName: string, _visit: number) => {
      const site = toText(homeId);
      requireSuccess(await editDeviceName({ homeId: site, containerId: site, deviceId, deviceName }));
    },
    {
      failureText: 'device-v2.settings.saveFailed',
      onDone: (_answer, deviceId, deviceName, ofVisit) => {
        onRenamed?.(deviceId, deviceName);
        showToast(t('设备名称修改成功'), { type: 'success', duration: 2000 });
        if (open && ofVisit === visit.number) onRequestClose();
      },
    },
  );

  const close = () => {
    Keyboard.dismiss();
    onRequestClose();
  };
  const confirm = () => {
    Keyboard.dismiss();
    setVisit({ ...visit, isChecked: true });
    if (!problem) void save.run(toText(device?.deviceId), name, visit.number);
  };

  return (
    <AppModal open={open} onRequestClose={close} contentStyle={{ gap: 16 }}>
      <Text role="heading" aria-level={1} kind="title" textAlign="center">
        {t('修改名称')}
      </Text>
      <TextField
        required
        label={t('设备名称')}
        value={text}
        onChangeText={(typed) => setVisit({ ...visit, typed, isChecked: visit.isChecked && !typed.trim() })}
        onSubmitEditing={confirm}
        submitBehavior="submit"
        placeholder={t('请输入设备名称')}
        maxLength={maxLength}
        error={visit.isChecked ? problem : null}
        note={t('1-{{max}}个字符', { max: maxLength })}
        right={<LengthCounter text={text} max={maxLength} />}
      />
      <View style={{ flexDirection: 'row', gap: 12 }}>
        <Button kind="outline" label={t('取消')} disabled={save.isBusy} onPress={close} style={{ flex: 1 }} />
        <Button label={t('保存')} busy={save.isBusy} onPress={confirm} style={{ flex: 1 }} />
      </View>
    </AppModal>
  );
}

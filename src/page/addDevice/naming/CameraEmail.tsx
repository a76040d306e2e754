import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { useAction } from '@/hooks/useAction';
import { useForm } from '@/hooks/useForm';
import { isEmailAddress } from '@/models/account/emailAddress';
import { sendCameraEmail } from '@/queries/addDevice';
import { showToast } from '@/stores/toast';

const noAddress = { email: '' };

function checkAddress({ email }: typeof noAddress) {
  if (!email.trim()) return '请输入邮件地址';
  return isEmailAddress(email) ? null : '请输入正确的邮件地址';
}

/** Sends somebody a link by which a camera can be authorised. */
export function CameraEmail({ siteId }: { siteId: string }) {
  const { t } = useTranslation('smartHome');
  const form = useForm({ stored: noAddress, of: siteId });
  const [isErrorShown, setErrorShown] = useState(false);
  const problem = checkAddress(form.values);
  const email = form.values.email.trim();
  const sending = useAction(sendCameraEmail, {
    of: siteId,
    failureText: t('邮件发送失败'),
    onDone: () => {
      showToast(t('邮件发送成功'), { type: 'success', duration: 2000 });
      form.reset();
    },
  });
  function send() {
    setErrorShown(problem !== null);
    if (!problem) void sending.run(siteId, email);
  }
  return (
    <View style={{ gap: 10 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        <Icon name="email-outline" size={20} />
        <Text role="heading" aria-level={2} strong>
          {t('邮件授权')}
        </Text>
      </View>
      <TextField
        {...form.field('email')}
        error={isErrorShown && problem ? t(problem) : null}
        accessibleName={t('邮件授权')}
        placeholder={t('请输入邮件地址')}
        inputMode="email"
        editable={!sending.isBusy}
        note={t('通过电子邮件授权，发送邮件将包括验证链接。')}
        right={<Button kind="plain" label={t('发送')} busy={sending.isBusy} onPress={send} style={{ minHeight: 44 }} />}
      />
    </View>
  );
}

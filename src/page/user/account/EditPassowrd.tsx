import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { changePassword } from '@/services/api/account';
import { getFailureText, requireSuccess } from '@/services/answers';
import { showToast } from '@/stores/toast';
import { useLeavePage } from '../useLeavePage';
import { getInstallerPasswordErrors, getPasswordStrength, type InstallerPasswordForm } from './passwordStrength';

function PasswordStrengthMeter({ password }: { password: string }) {
  const { t } = useTranslation();
  const { label, color, width } = getPasswordStrength(password);
  return (
    <View style={{ gap: 6 }}>
      <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
        <Text kind="caption" tone="secondary">
          {t('engineerEditPassword.passwordStrength')}
        </Text>
        <Text kind="caption" color={color}>
          {t(label)}
        </Text>
      </View>
      <View style={{ height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.12)' }}>
        <View style={{ height: 4, borderRadius: 2, width, backgroundColor: color }} />
      </View>
    </View>
  );
}

const empty: InstallerPasswordForm = { currentPwd: '', newPwd: '', confirmPwd: '' };

/** An installer's new password, proved by the old one. */
export function EditPassowrd() {
  const { t } = useTranslation();
  const leavePage = useLeavePage();
  const [form, setForm] = useState(empty);
  const [isChecked, setChecked] = useState(false);
  const [isSubmitting, setSubmitting] = useState(false);

  const trimmed = { currentPwd: form.currentPwd.trim(), newPwd: form.newPwd.trim(), confirmPwd: form.confirmPwd.trim() };
  const errors = getInstallerPasswordErrors(trimmed);
  const field = (name: keyof InstallerPasswordForm) => ({
    secure: true,
    value: form[name],
    onChangeText: (text: string) => setForm((current) => ({ ...current, [name]: text })),
    error: (isChecked || form[name]) && errors[name] ? t(errors[name]) : null,
    autoComplete: 'off' as const,
    autoCapitalize: 'none' as const,
  });

  async function submit() {
    setChecked(true);
    if (Object.values(errors).some(Boolean)) return;
    setSubmitting(true);
    try {
      const { encrypt } = await import('@/services/installerCipher');
      requireSuccess(await changePassword({ oldPassword: encrypt(trimmed.currentPwd), newPassword: encrypt(trimmed.newPwd) }));
      leavePage();
      showToast(t('editPassword.successTitle'), { type: 'success', duration: 2000 });
    } catch (error) {
      showToast(getFailureText(error, t('engineerEditPassword.failureMessage')), { type: 'error', duration: 3000 });
    } finally {
      setSubmitting(false);
    }
  }

  return (
    <Screen
      title={t('user.changePassword')}
      footer={
        <View style={{ flexDirection: 'row', gap: 12 }}>
          <Button kind="secondary" label={t('cancel')} disabled={isSubmitting} onPress={leavePage} style={{ flex: 1 }} />
          <Button label={t('confirm')} busy={isSubmitting} onPress={() => void submit()} style={{ flex: 1 }} />
        </View>
      }
    >
      <TextField label={t('editPassword.oldPassword')} placeholder={t('validation.enterOldPassword')} {...field('currentPwd')} />
      <TextField label={t('editPassword.newPassword')} placeholder={t('editPassword.newPasswordPlaceholder')} {...field('newPwd')} />
      <PasswordStrengthMeter password={form.newPwd} />
      <TextField label={t('editPassword.confirmPassword')} placeholder={t('validation.confirmNewPassword')} {...field('confirmPwd')} />
    </Screen>
  );
}

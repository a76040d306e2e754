import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { ChoiceButtons } from '@/components/ui/ChoiceButtons';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { useAction } from '@/hooks/useAction';
import { useForm } from '@/hooks/useForm';
import { useLeavePage } from '@/hooks/useLeavePage';
import { colors } from '@/lib/colors';
import { changeInstallerPassword } from '@/queries/account';
import { showToast } from '@/stores/toast';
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
      <View style={{ height: 4, borderRadius: 2, backgroundColor: colors.line }}>
        <View style={{ height: 4, borderRadius: 2, width, backgroundColor: color }} />
      </View>
    </View>
  );
}

const empty: InstallerPasswordForm = { currentPwd: '', newPwd: '', confirmPwd: '' };

const trimAll = ({ currentPwd, newPwd, confirmPwd }: InstallerPasswordForm) => ({
  currentPwd: currentPwd.trim(),
  newPwd: newPwd.trim(),
  confirmPwd: confirmPwd.trim(),
});

/** An installer's new password, proved by the old one. */
export function EditPassowrd() {
  const { t } = useTranslation();
  const leavePage = useLeavePage();
  const form = useForm<InstallerPasswordForm>({ stored: empty, check: (typed) => getInstallerPasswordErrors(trimAll(typed)) });
  const field = (name: keyof InstallerPasswordForm) => ({ ...form.field(name), secure: true, autoComplete: 'off' as const });

  const { run: change, isBusy: isSubmitting } = useAction(
    () => {
      const { currentPwd, newPwd } = trimAll(form.values);
      return changeInstallerPassword(currentPwd, newPwd);
    },
    {
      failureText: 'engineerEditPassword.failureMessage',
      onDone() {
        leavePage();
        showToast(t('editPassword.successTitle'), { type: 'success', duration: 2000 });
      },
    },
  );

  return (
    <Screen
      title={t('user.changePassword')}
      isSaving={isSubmitting}
      footer={
        <ChoiceButtons label={t('confirm')} busy={isSubmitting} onPress={() => form.reveal() && void change()} cancelLabel={t('cancel')} onCancel={leavePage} />
      }
    >
      <TextField label={t('editPassword.oldPassword')} placeholder={t('validation.enterOldPassword')} {...field('currentPwd')} />
      <TextField label={t('editPassword.newPassword')} placeholder={t('editPassword.newPasswordPlaceholder')} {...field('newPwd')} />
      <PasswordStrengthMeter password={form.values.newPwd} />
      <TextField label={t('editPassword.confirmPassword')} placeholder={t('validation.confirmNewPassword')} {...field('confirmPwd')} />
    </Screen>
  );
}

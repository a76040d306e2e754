import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { TextInputProps } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { useEncryption } from '@/hooks/useEncryption';
import { getFailureText } from '@/services/answers';
import { MissingKeys } from '@/services/serviceKey';
import type { SessionUser } from '@/stores/auth';
import { showAlert } from '@/stores/events';
import { useUser } from '@/stores/useUser';
import { editProfile } from '../editProfile';
import { useLeavePage } from '../useLeavePage';
import { profileFieldRules, type ProfileField } from './profileFields';

type Props = {
  field: ProfileField;
  title: string;
  placeholder: string;
  initial: (user: SessionUser) => string | null | undefined;
  /** The fields of the signed-in user that the saved value changes. */
  apply: (value: string) => Partial<SessionUser>;
  keyboardType?: TextInputProps['keyboardType'];
  maxLength?: number;
};

/** One field of the profile on a page of its own. */
export function EditFieldPage({ field, title, placeholder, initial, apply, keyboardType, maxLength }: Props) {
  const { t } = useTranslation();
  const leavePage = useLeavePage();
  const { user, setUser } = useUser();
  const getEncryption = useEncryption();
  const [text, setText] = useState(() => initial(user) ?? '');
  const [isSaving, setSaving] = useState(false);

  async function save() {
    const value = text.trim();
    const problem = profileFieldRules[field](value);
    if (problem) {
      showAlert(t(problem.key, problem.values));
      return;
    }
    if (!user.userId) {
      showAlert(t('forgot.failureTitle'), 'User ID is missing');
      return;
    }
    setSaving(true);
    try {
      await editProfile(user, await getEncryption(), { [field]: value });
      setUser((current) => ({ ...current, ...apply(value) }));
      showAlert(t('common.editSuccess'), '', leavePage);
    } catch (error) {
      if (error instanceof MissingKeys) showAlert(t('editPassword.failureTitle'), t('common.encryptionFailed'));
      else showAlert(getFailureText(error, t('forgot.failureTitle')));
    } finally {
      setSaving(false);
    }
  }

  return (
    <Screen title={title} footer={<Button label={t('common.save')} busy={isSaving} onPress={() => void save()} />}>
      <TextField
        accessibleName={title}
        value={text}
        onChangeText={setText}
        placeholder={placeholder}
        keyboardType={keyboardType}
        maxLength={maxLength}
        autoComplete="off"
        autoCapitalize="none"
        autoCorrect={false}
        autoFocus
      />
      {maxLength ? (
        <Text kind="caption" tone="secondary" figures textAlign="right">
          {`${text.length}/${maxLength}`}
        </Text>
      ) : null}
    </Screen>
  );
}

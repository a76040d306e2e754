import { useTranslation } from 'react-i18next';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { Touchable } from '@/components/ui/Touchable';
import type { useEmailCode } from './useEmailCode';

type Props = {
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
  error?: string | null;
  code: ReturnType<typeof useEmailCode>;
  sendLabel: string;
  sendingLabel?: string;
  /** What the button says while the next code has to wait. */
  getWaitLabel?: (seconds: number) => string;
  onSend: () => void;
  disabled?: boolean;
};

/** The verification code, with the button that has it mailed. */
export function CodeField({
  value,
  onChange,
  placeholder,
  error,
  code,
  sendLabel,
  sendingLabel,
  getWaitLabel = (seconds) => `${seconds}s`,
  onSend,
  disabled = false,
}: Props) {
  const { t } = useTranslation();
  const isDisabled = disabled || !code.canSend;
  const label = code.isSending ? (sendingLabel ?? t('common.loading')) : code.cooldown > 0 ? getWaitLabel(code.cooldown) : sendLabel;
  return (
    <TextField
      icon="shield-outline"
      value={value}
      // Copied codes come with blanks, some of them without a width.
      onChangeText={(text) => onChange(text.replace(/[\s\p{Cf}]/gu, ''))}
      placeholder={placeholder}
      error={error}
      keyboardType="number-pad"
      autoComplete="one-time-code"
      right={
        <Touchable label={label} disabled={isDisabled} onPress={onSend} style={{ paddingHorizontal: 12 }}>
          <Text kind="label" figures tone={isDisabled ? 'secondary' : 'accent'} numberOfLines={1}>
            {label}
          </Text>
        </Touchable>
      }
    />
  );
}

import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Checkbox } from '@/components/ui/Checkbox';
import { Text } from '@/components/ui/Text';

type LegalText = 'protocol' | 'privacy';

type Props = {
  agree: boolean;
  onChange: (agree: boolean) => void;
  onOpen: (text: LegalText) => void;
  /** Nothing else is missing: says why the form can't be sent yet. */
  isAwaited: boolean;
};

/** The consent without which nobody signs in or up, with links to both texts. */
export function AgreementRow({ agree, onChange, onOpen, isAwaited }: Props) {
  const { t } = useTranslation();
  return (
    <View>
      <Checkbox checked={agree} onChange={onChange} label={t('auth.iAgree')}>
        <Text kind="label" tone="secondary" flexShrink={1}>
          <Text kind="label" tone="secondary" onPress={() => onChange(!agree)}>
            {t('auth.iAgree')}
          </Text>
          <Text role="link" kind="label" tone="accent" onPress={() => onOpen('protocol')}>
            {`《 ${t('auth.userAgreement')}》`}
          </Text>
          <Text role="link" kind="label" tone="accent" onPress={() => onOpen('privacy')}>
            {`《${t('agreements.policy')}》`}
          </Text>
        </Text>
      </Checkbox>
      {isAwaited && !agree && (
        <Text role="alert" kind="caption" tone="danger">
          {t('signUp.agreeRequired')}
        </Text>
      )}
    </View>
  );
}

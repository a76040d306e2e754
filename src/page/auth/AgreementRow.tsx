import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Checkbox } from '@/components/ui/Checkbox';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';

type LegalText = 'protocol' | 'privacy';

const links: { text: LegalText; name: string }[] = [
  { text: 'protocol', name: 'auth.userAgreement' },
  { text: 'privacy', name: 'agreements.policy' },
];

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
        <View style={{ flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 }}>
          <Text kind="label" tone="secondary" onPress={() => onChange(!agree)}>
            {t('auth.iAgree')}
          </Text>
          {links.map(({ text, name }) => (
            <Touchable key={text} role="link" onPress={() => onOpen(text)}>
              <Text kind="label" tone="accent">{`《${t(name)}》`}</Text>
            </Touchable>
          ))}
        </View>
      </Checkbox>
      {isAwaited && !agree && (
        <Text role="alert" kind="caption" tone="danger">
          {t('signUp.agreeRequired')}
        </Text>
      )}
    </View>
  );
}

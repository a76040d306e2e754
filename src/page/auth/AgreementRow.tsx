import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Checkbox } from '@/components/ui/Checkbox';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';

type Agreement = 'protocol' | 'privacy';

const links: { text: Agreement; name: string }[] = [
  { text: 'protocol', name: 'auth.userAgreement' },
  { text: 'privacy', name: 'agreements.policy' },
];

type Props = {
  agree: boolean;
  onChange: (agree: boolean) => void;
  onOpen: (text: Agreement) => void;
  /** Nothing else is missing: says why the form can't be sent yet. */
  isAwaited: boolean;
};

/** The consent without which nobody signs in or up, with links to both texts. */
export function AgreementRow({ agree, onChange, onOpen, isAwaited }: Props) {
  const { t } = useTranslation();
  return (
    <View>
      <Checkbox checked={agree} onChange={onChange} label={t('auth.iAgree')}>
        <View style={{ flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 6, rowGap: 4 }}>
          {/* Above the links, whose touch areas reach into its line. */}
          <Text kind="label" tone="secondary" zIndex={1} onPress={() => onChange(!agree)}>
            {t('auth.iAgree')}
          </Text>
          <View style={{ flexDirection: 'row', flexWrap: 'wrap' }}>
            {links.map(({ text, name }) => (
              <Touchable key={text} role="link" size={{ width: 44, height: 20 }} onPress={() => onOpen(text)}>
                <Text kind="label" tone="accent">{`《${t(name)}》`}</Text>
              </Touchable>
            ))}
          </View>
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

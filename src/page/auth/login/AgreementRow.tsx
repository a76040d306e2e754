import { useTranslation } from 'react-i18next';
import { useNavigateOnce } from '@/components/navigation';
import { Checkbox } from '@/components/ui/Checkbox';
import { Text } from '@/components/ui/Text';

/** The consent without which nobody signs in, with links to both texts. */
export function AgreementRow({ agree, onChange }: { agree: boolean; onChange: (agree: boolean) => void }) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const open = (tab: 'protocol' | 'privacy') => navigate(`/page/user/privacy/service-terms?from=login&tab=${tab}`);
  return (
    <Checkbox checked={agree} onChange={onChange} label={t('auth.iAgree')}>
      <Text kind="label" tone="secondary" flexShrink={1}>
        <Text kind="label" tone="secondary" onPress={() => onChange(!agree)}>
          {t('auth.iAgree')}
        </Text>
        <Text role="link" kind="label" tone="accent" onPress={() => open('protocol')}>
          {`《 ${t('auth.userAgreement')}》`}
        </Text>
        <Text role="link" kind="label" tone="accent" onPress={() => open('privacy')}>
          {`《${t('agreements.policy')}》`}
        </Text>
      </Text>
    </Checkbox>
  );
}

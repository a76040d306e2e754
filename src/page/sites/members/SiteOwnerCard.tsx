import { useTranslation } from 'react-i18next';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { firstText } from '@/lib/read';
import type { SiteDetail } from '@/services/api/family';

/** Which site the members belong to. */
export function SiteOwnerCard({ site: { familyName, ownerName, familyAddress } }: { site: SiteDetail }) {
  const { t } = useTranslation();
  return (
    <Card style={{ gap: 8 }}>
      <Text strong>{`${t('sites.name')}: ${firstText(familyName)}`}</Text>
      <Text kind="label" tone="accent">{`${t('sites.ownerName')}: ${firstText(ownerName)}`}</Text>
      <Text kind="label" tone="secondary">{`${t('sites.familyAddress')}: ${firstText(familyAddress) || t('sites.noLocation')}`}</Text>
    </Card>
  );
}

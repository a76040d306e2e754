/*
 * Opens the full screen page for one of two cards. The page learns what to show from the route
 * alone: card names the chart, and the site's id travels as homeId.
 */
import { useTranslation } from 'react-i18next';
import { useNavigateOnce } from '@/hooks/navigation';
import { IconButton } from '@/components/ui/IconButton';

/** Opens a card's chart over the whole screen. */
export function FullScreenButton({ card, siteId }: { card: 'energyOverviewStats' | 'homeSoc'; siteId: string }) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  return (
    <IconButton icon="fullscreen" label={t('common.expand')} onPress={() => navigate({ pathname: '/page/fullscreen', params: { card, homeId: siteId } })} />
  );
}

/*
 * Builds the list of actions for one site and carries out the chosen one. Most entries close the
 * sheet and open a page; unbinding and deleting close it, ask for confirmation, and then run the
 * request behind a mask. The role picks one of two lists, and the entry for the electricity price
 * follows at the end of either. The site comes from the props, while the store adds the name it is
 * listed under and the selected site's email.
 */
import type { RoutePath } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { ActionSheet, type SheetActionItem } from '@/components/ui/ActionSheet';
import { useDebounced } from '@/hooks/navigation';
import { toText } from '@/lib/text';
import { deleteSite, unbindSiteDevices } from '@/queries/sites';
import { getFailureText } from '@/services/answers';
import { hideNavMask, showAlert, showConfirm, showNavMask } from '@/stores/events';
import { canLoadSiteData } from '@/stores/siteRecords';
import { useSiteStore } from '@/stores/site';

/**
 * Narrowed to the routes used here, so that a mistyped path fails to compile.
 */
type SitePage = Extract<RoutePath, '/page/scan' | `/page/home/${string}`>;

type Props = {
  open: boolean;
  onClose: () => void;
  isInstaller: boolean;
  site: { containerId: string; containerName: string; status?: unknown };
  onSiteGone?: () => void;
};

/** What can be done with the site: an installer builds it, an owner shares it. */
export function SiteActionSheet({ open, onClose, isInstaller, site, onSiteGone }: Props) {
  const { t } = useTranslation();
  const navigate = useDebounced();
  const selected = useSiteStore((state) => state.site);
  // Undefined when the user's list doesn't hold this site; the name then comes from the props.
  const listed = useSiteStore(({ allSiteList }) => allSiteList.find(({ containerId }) => containerId === site.containerId));
  const siteId = site.containerId;

  // Returns the handler and doesn't navigate itself, so it can be given straight to `onPress`. The
  // sheet is closed before the page opens.
  const openPage =
    (pathname: SitePage, params: Record<string, string> = {}) =>
    () => {
      onClose();
      navigate({ pathname, params });
    };
  // The same id goes out under two keys, `containerId` and `homeId`. The caller's params are
  // spread last, so they add to the common ones or replace them.
  const openSitePage = (pathname: SitePage, params: Record<string, string> = {}) =>
    openPage(pathname, { containerId: siteId, homeId: siteId, familyName: site.containerName, ...params });

  /** The site is fixed when the question opens: the selection may move on meanwhile. */
  function ask(title: string, message: string, success: string, work: (id: string) => Promise<unknown>, look?: { danger: boolean }) {
    onClose();
    const confirm = async () => {
      showNavMask({ backgroundColor: 'rgba(0,0,0,0.4)' });
      try {
        // The mask goes down whether the work succeeds or fails, and before either alert is shown.
        // `finally` passes the error on, so a failure still reaches the catch below and skips the
        // success path.
        await work(siteId).finally(hideNavMask);
        onSiteGone?.();
        showAlert(success, '');
      } catch (error) {
        showAlert(getFailureText(error, t('common.operationFailed')));
      }
    };
    // Nothing is sent until the user confirms; `ask` itself ends as soon as the question is shown.
    showConfirm(title, message, () => void confirm(), undefined, t('common.confirm'), t('common.cancel'), look);
  }

  // A question names the site as the user's list does; what has no name is not taken away.
  const name = listed?.containerName || site.containerName;
  // An action that doesn't apply stands here as `false` and is filtered out below. Without a name,
  // neither unbinding nor deleting is offered, since their questions could not say which site is
  // meant.
  const installer: (SheetActionItem | false)[] = [
    { label: t('home.addSite'), onPress: openPage('/page/home/create') },
    { label: t('home.editProfile'), onPress: openSitePage('/page/home/edit') },
    Boolean(name) &&
      canLoadSiteData(site) && {
        label: t('home.unbindDevice'),
        onPress: () => ask(t('home.unbindDevice'), t('home.confirmUnbindDevice', { name }), t('home.unbindSuccess'), unbindSiteDevices),
      },
    Boolean(name) && {
      label: t('home.deleteSite'),
      danger: true,
      // Danger is given twice: once for the entry in the sheet, once for the look of the question.
      onPress: () => ask(t('home.deleteSite'), t('home.confirmDeleteSite', { name }), t('common.deleteSuccess'), deleteSite, { danger: true }),
    },
  ];
  const owner: SheetActionItem[] = [
    { label: t('home.joinSite'), onPress: openPage('/page/scan', { bizType: 'joinFamily' }) },
    { label: t('home.editProfile'), onPress: openSitePage('/page/home/edit') },
    { label: t('home.visitorManage'), onPress: openSitePage('/page/home/members', { family: name }) },
    {
      label: t('home.controlPassword'),
      onPress: openPage('/page/home/editControlPassword', { containerId: siteId, email: toText((selected as { email?: unknown } | null)?.email) }),
    },
    { label: t('home.shareSite'), onPress: openSitePage('/page/home/share') },
  ];
  // The type guard is what turns the mixed list into plain items for the spread below.
  const actions = (isInstaller ? installer : owner).filter((action): action is SheetActionItem => action !== false);
  return <ActionSheet open={open} onClose={onClose} actions={[...actions, { label: t('home.elePriceEdit'), onPress: openSitePage('/page/home/elePrice') }]} />;
}

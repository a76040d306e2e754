/*
 * Builds the main security page of one site from its status, its alarms, the latest security scene
 * run and the state of arming. The status is turned into one state for each system, and these into
 * the two facts that steer the shield and the summary: whether there is an alarm, and whether the
 * situation is known. Arming runs through a hook that calls back when no scene is configured, and
 * a dialog then leads to the scene pages. Until the status is ready, a plain scroll view shows the
 * load state, and it can be pulled to refresh as well.
 */
import { useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AddDeviceButton } from '@/components/AddDeviceButton';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { MessageButton } from '@/components/MessageButton';
import { SceneLatestLogBar } from '@/components/scene/SceneLatestLogBar';
import type { ArmAction } from '@/components/security/armSlide';
import { SecurityArmControl } from '@/components/security/SecurityArmControl';
import { SiteHeader } from '@/components/SiteHeader';
import { Card } from '@/components/ui/Card';
import { ConfirmModal } from '@/components/ui/ConfirmModal';
import { Icon } from '@/components/ui/Icon';
import { getMainTabListBottomInset } from '@/components/ui/layout';
import { LoadState } from '@/components/ui/LoadState';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { readNumber } from '@/lib/read';
import { toText } from '@/lib/text';
import { SECURITY_ALARM_COLOR } from '@/models/security/alarmColors';
import { buildSecuritySystemStatuses, getSecuritySummary, type SecuritySystemKey } from '@/models/security/states';
import { useLatestRun } from '@/queries/scenes';
import { refreshSecurity, useSecurityAlarms, useSecurityStatus } from '@/queries/security';
import { usePull } from '@/queries/useLiveQuery';
import type { HomeSecurityStatus } from '@/services/api/home';
import { useSiteStore, type SelectedSite } from '@/stores/site';
import { SecurityEventTimeline } from './SecurityEventTimeline';
import { SecurityNodeIcon } from './SecurityNodeIcon';
import { SecurityShield } from './SecurityShield';
import { CameraTile } from './CameraTile';
import { useArmRun } from './useArmRun';

/**
 * The summary's colour when the state is known and free of alarms.
 */
const GOOD = '#11D7A0';

/**
 * "satisfies" demands an entry for each system, so a new key fails to compile until it has a label
 * and a route. Both the shield and the cards navigate through this table.
 */
const topics = {
  video: { label: 'security.system.video', route: '/page/security/video' },
  fire: { label: 'security.topic.fire', route: '/page/security/fire' },
  entrance: { label: 'security.system.entrance', route: '/page/security/access' },
  electrical: { label: 'security.topic.electrical', route: '/page/security/electrical' },
} as const satisfies Record<SecuritySystemKey, object>;
/**
 * String keys keep the order in which they are written, so the table above also sets the order of
 * the cards: video and fire in the first row, entrance and electrical in the second. The cast is
 * needed because Object.keys returns string[].
 */
const topicKeys = Object.keys(topics) as SecuritySystemKey[];

/** The site's protection at a glance; arms and disarms it. */
export function SecurityHomePage({ site }: { site: SelectedSite }) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const { width } = useWindowDimensions();
  const bottom = getMainTabListBottomInset(useSafeAreaInsets());
  // The queries, the arming hook and the route parameters all take this string form.
  const siteId = String(site.containerId);
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  // True while the arm slider is being dragged. The list stops scrolling for that time, so that it
  // doesn't compete for the same gesture.
  const [isSliding, setSliding] = useState(false);
  // Doubles as the dialog's open state: a value opens it, null closes it.
  const [notConfigured, setNotConfigured] = useState<{ action: ArmAction; sceneId: string } | null>(null);

  const query = useSecurityStatus(siteId);
  const alarms = useSecurityAlarms(siteId);
  const latestRun = useLatestRun(siteId, 'security');
  // A run that finds nothing configured ends up in the dialog's state instead of failing silently.
  // The hook's isArmed can run ahead of the service; isKnown tells whether it is confirmed, and
  // isPending whether an action is under way.
  const arm = useArmRun({ siteId, onNotConfigured: (action, sceneId) => setNotConfigured({ action, sceneId }) });
  // A clock means that an answer is still awaited, the alert sign that there is none to rely on.
  // It is drawn only when isArmed is true but not confirmed.
  const doubt = arm.isPending ? 'clock-outline' : 'alert-circle-outline';
  // Both refreshes run side by side, and the pull lasts until the two are done. The same object
  // serves the timeline and the scroll view shown before the status is ready.
  const pull = usePull(() => Promise.all([latestRun.refresh(), refreshSecurity(siteId)]));

  const status = query.data ?? null;
  // Built from null as well, so the code below needs no separate case for a missing status.
  const systems = buildSecuritySystemStatuses(status);
  const { alarm } = getSecuritySummary(systems);
  // An alarm counts as known even if other systems are silent. Without one, every system must have
  // a state: three normal and one unknown leave the whole unknown. The check for null stands by
  // itself because every() is true for an empty list.
  const isKnown = alarm || (status !== null && systems.every(({ state }) => state !== 'unknown'));

  // While unarmed, a pending action can only be a disarming that is already shown as done, hence
  // that wording; while armed, busy means disarming and pending means arming. The summary gets
  // isArmed only when it is confirmed, so it doesn't say "protected" during the attempt. Spreading
  // false adds no props, which leaves the control its own icons in the confirmed case. The shield
  // is never narrower than 320: a window of 390 gives 358, one of 340 still gives 320.
  return (
    <PageBackground>
      <SiteHeader name={site.containerName}>
        <MessageButton />
        <AddDeviceButton siteId={siteId} />
      </SiteHeader>
      {query.state === 'ready' ? (
        <SecurityEventTimeline title={t('security.events.title')} list={alarms} pull={pull} scrollEnabled={!isSliding} contentStyle={{ paddingBottom: bottom }}>
          <View>
            <SecurityShield
              alarm={alarm}
              isKnown={isKnown}
              statuses={systems}
              labels={{
                video: t('security.system.video'),
                entrance: t('security.system.entrance'),
                fire: t('security.system.fire'),
                electrical: t('security.system.electrical'),
              }}
              normalText={t('security.status.normal')}
              noDeviceText={t('security.status.noDevice')}
              alarmText={(count) => (count > 0 ? t('security.status.alarmCount', { count }) : t('security.status.alarm'))}
              width={Math.max(320, width - 32)}
              onSystemPress={(key) => navigate(topics[key].route)}
            />
            <Summary status={status} isKnown={isKnown} hasAlarm={alarm} isArmed={arm.isArmed && arm.isKnown} />
          </View>
          <View style={{ gap: 12 }}>
            <SecurityArmControl
              armed={arm.isArmed}
              busy={arm.isBusy}
              disabled={arm.isLoading}
              armTitle={t((arm.isArmed ? arm.isBusy : arm.isPending) ? 'security.arm.disarming' : 'security.arm.title')}
              armHint={t('security.arm.hint')}
              armedTitle={t(arm.isPending ? 'security.arm.arming' : arm.isKnown ? 'security.arm.armedTitle' : 'security.status.unknown')}
              armedHint={t('security.arm.disarmHint')}
              onArm={() => arm.run('arm')}
              onDisarm={() => arm.run('disarm')}
              onSlidingChange={setSliding}
              // A check mark stands for what the service has confirmed only.
              {...(arm.isArmed &&
                !arm.isKnown && { leadingIcon: <Icon name={doubt} size={27} color={colors.quiet} />, knobIcon: <Icon name={doubt} size={30} /> })}
            />
            <SceneLatestLogBar log={latestRun.data ?? null} siteTimezone={siteTimezone} marginTop={0} />
          </View>
          <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 }}>
            {topicKeys.map((key) => (
              <TopicCard key={key} topic={key} onPress={() => navigate(topics[key].route)}>
                {t(topics[key].label)}
              </TopicCard>
            ))}
          </View>
          <CameraTile siteId={siteId} />
        </SecurityEventTimeline>
      ) : (
        <ScrollView refreshControl={<RefreshControl {...pull} tintColor={colors.quiet} />} contentContainerStyle={{ padding: 16, paddingBottom: bottom }}>
          <LoadState of={query} />
        </ScrollView>
      )}
      <ConfirmModal
        dataTarget={notConfigured}
        setDataTarget={setNotConfigured}
        handleConfirm={({ sceneId }) => {
          // Cleared before navigating, so the dialog isn't still open when the user comes back.
          setNotConfigured(null);
          // With a scene id there is a scene to complete, so its form opens for editing; without
          // one the user goes to the security tab of the scene settings.
          if (sceneId) navigate({ pathname: '/page/scene/scene-form', params: { mode: 'edit', sceneId, homeId: siteId, sceneCategory: 'security' } });
          else navigate('/page/scene/scene-config?tab=security');
        }}
        title={t('security.arm.noSceneTitle')}
        description={t('security.arm.noSceneMessage')}
        confirmText={t('security.arm.configure')}
        cancelText={t('common.cancel')}
      />
    </PageBackground>
  );
}

type SummaryProps = { status: HomeSecurityStatus | null; isKnown: boolean; hasAlarm: boolean; isArmed: boolean };

/**
 * Turns the flags into one title and one colour, and adds a pill with the counts when there is a
 * status to count from.
 */
function Summary({ status, isKnown, hasAlarm, isArmed }: SummaryProps) {
  const { t } = useTranslation();
  // For counts that are only inserted into a sentence; a missing one becomes the placeholder.
  const say = (value: unknown) => toText(value) || DEVICE_EMPTY_TEXT;
  // A number chooses the plural form; what is missing is written all the same.
  const sayCount = (value: unknown) => (readNumber(value) ?? DEVICE_EMPTY_TEXT) as number;
  // Unknown is tested first, so neither the alarm colour nor the good one can appear for a state
  // nobody can vouch for.
  const color = !isKnown ? colors.quiet : hasAlarm ? SECURITY_ALARM_COLOR : GOOD;
  // Being armed changes the title only when the state is known and there is no alarm; an alarm
  // hides it.
  const title = !isKnown
    ? t('security.status.unknown')
    : t(hasAlarm ? 'security.summary.homeAlarm' : isArmed ? 'security.summary.protected' : 'security.summary.normal');
  // With 3 of 4 systems normal and 2 alarms, the alarm text receives normal 3, total 4 and count
  // 2. Without an alarm only the number of normal systems is told.
  const detail = hasAlarm
    ? t('security.summary.alarmDetail', {
        normal: say(status?.systemNormalCount),
        total: say(status?.systemCount),
        count: sayCount(status?.alarmCount),
      })
    : t('security.summary.normalDetail', { count: sayCount(status?.systemNormalCount) });
  // The shield icon needs a known state without an alarm; in the other cases the alert icon is
  // drawn. Without a status the pill is left out, and the title stands alone.
  return (
    <View style={{ alignItems: 'center', gap: 10 }}>
      <Text role="heading" aria-level={1} strong fontSize={22} lineHeight={28} textAlign="center" color={color}>
        {title}
      </Text>
      {status && (
        <StatusPill
          color={color}
          text={detail}
          startAdornment={<Icon name={hasAlarm || !isKnown ? 'alert-circle-outline' : 'shield-check'} size={14} color={color} />}
        />
      )}
    </View>
  );
}

/**
 * At 48.2% two cards fit in a row, and the parent's space-between makes the gap. The outer View
 * carries the width, so the Touchable and the Card simply fill it.
 */
const TopicCard = ({ topic, onPress, children }: { topic: SecuritySystemKey; onPress: () => void; children: ReactNode }) => (
  <View style={{ width: '48.2%' }}>
    <Touchable onPress={onPress}>
      <Card style={{ minHeight: 108, alignItems: 'center', justifyContent: 'center', gap: 10 }}>
        <View style={{ width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center', backgroundColor: '#2F73CB' }}>
          <SecurityNodeIcon type={topic} color={colors.text} width={25} height={25} />
        </View>
        <Text kind="label" textAlign="center" numberOfLines={2}>
          {children}
        </Text>
      </Card>
    </Touchable>
  </View>
);

import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, RefreshControl, View } from 'react-native';
import { SceneLogChildRow } from '@/components/scene/SceneLogChildRow';
import { AppHeader } from '@/components/ui/AppHeader';
import { Card } from '@/components/ui/Card';
import { Empty } from '@/components/ui/Empty';
import { Icon, type IconName } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { LoadState } from '@/components/ui/LoadState';
import { PageBackground } from '@/components/ui/PageBackground';
import { rowGap } from '@/components/ui/rowGap';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useAction } from '@/hooks/useAction';
import { useTextParams } from '@/hooks/useTextParams';
import { languages, toLanguageCode } from '@/i18n/languages';
import { colors } from '@/lib/colors';
import { toText } from '@/lib/text';
import { buildSceneLogDays, type SceneLogDay, type SceneLogEntry, type SceneRunStatus } from '@/models/scenes/sceneLog';
import { buildSceneLogChildItems } from '@/models/scenes/sceneRuns';
import { clearSceneRuns, useSceneRuns, useSceneRunSteps } from '@/queries/scenes';
import { showConfirm } from '@/stores/events';
import { useSelectedSiteId } from '@/stores/site';
import { showToast } from '@/stores/toast';

const Gap = rowGap(24);

const looks: Record<SceneRunStatus, { label: string; color: string; icon: IconName }> = {
  executing: { label: 'scene.sceneExecuting', color: '#F7B33A', icon: 'clock-outline' },
  success: { label: 'scene.executeSuccess', color: '#48BE27', icon: 'check-circle' },
  partial: { label: 'scene.partialSuccess', color: '#F7B33A', icon: 'check-circle' },
  failed: { label: 'scene.executeFailed', color: '#FF4D4F', icon: 'close-circle' },
  cancelled: { label: 'scene.cancelled', color: '#8E8E93', icon: 'close-circle-outline' },
  notEffective: { label: 'scene.notEffective', color: '#8E8E93', icon: 'minus-circle-outline' },
};

/** The runs of the site's scenes by day, by the phone's clock. */
export function SceneLogPage() {
  const { t } = useTranslation();
  const siteId = useSelectedSiteId();
  const sceneId = toText(useTextParams<'sceneId'>().sceneId);
  const runs = useSceneRuns(siteId, sceneId);
  const days = buildSceneLogDays(runs.data ?? []);
  const clear = useAction(() => clearSceneRuns(siteId), {
    of: siteId,
    failureText: 'scene.clearFailed',
    onDone: () => showToast(t('scene.clearSuccess'), { type: 'success', duration: 2000 }),
  });
  const ask = () =>
    showConfirm(t('scene.clearLogs'), t('scene.confirmClearLogs'), () => void clear.run(), undefined, t('scene.clearLogs'), t('cancel'), { danger: true });
  return (
    <PageBackground>
      <AppHeader
        title={t('scene.sceneExecuteLog')}
        options={{ headerRight: () => <IconButton icon="trash-can-outline" label={t('scene.clearLogs')} disabled={!siteId || clear.isBusy} onPress={ask} /> }}
      />
      {siteId ? (
        <FlatList
          data={days}
          keyExtractor={({ key }) => key}
          initialNumToRender={2}
          renderItem={({ item, index }) => <SceneLogDaySection day={item} isNewest={index === 0} siteId={siteId} filter={sceneId} />}
          ListEmptyComponent={<LoadState of={runs} isEmpty emptyText={t('scene.noSceneExecutionLogs')} />}
          refreshControl={<RefreshControl {...runs.pull} tintColor={colors.quiet} />}
          ItemSeparatorComponent={Gap}
          contentContainerStyle={{ flexGrow: 1, padding: 16, paddingBottom: 40 }}
        />
      ) : (
        <Empty text={t('scene.selectPlantFirst')} />
      )}
    </PageBackground>
  );
}

function SceneLogDaySection({ day: { day, logs }, isNewest, siteId, filter }: { day: SceneLogDay; isNewest: boolean; siteId: string; filter: string }) {
  const { i18n } = useTranslation();
  const { locale, month } = languages[toLanguageCode(i18n.language)];
  return (
    <View style={{ gap: 12 }}>
      <View role="heading" aria-level={2} style={{ flexDirection: 'row', alignItems: 'baseline', gap: 8 }}>
        <Text strong figures fontSize={28} lineHeight={34} color={isNewest ? colors.text : colors.quiet}>
          {day ? Number(day.slice(8)) : '--'}
        </Text>
        <Text tone="secondary">{day ? new Date(`${day}T12:00:00`).toLocaleDateString(locale, { month }) : '--'}</Text>
      </View>
      {logs.map((entry) => (
        <SceneLogCard key={entry.id} item={entry} siteId={siteId} filter={filter} />
      ))}
    </View>
  );
}

function SceneLogCard({ item, siteId, filter }: { item: SceneLogEntry; siteId: string; filter: string }) {
  const { t } = useTranslation();
  const [isOpen, setOpen] = useState(false);
  const { label, color, icon } = looks[item.status];
  return (
    <Card style={{ gap: 10, padding: 14 }}>
      <Touchable
        aria-expanded={isOpen}
        label={[item.title, t(label), item.time].join(', ')}
        onPress={() => setOpen(!isOpen)}
        style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}
      >
        <Icon name={item.icon} size={26} color={colors.pictogram} />
        <Text strong flex={1}>
          {item.title}
        </Text>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={22} color={colors.quiet} />
      </Touchable>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6, paddingTop: 10, borderTopWidth: 1, borderColor: colors.line }}>
        <Text kind="label" figures tone="secondary" flex={1}>
          {item.time}
        </Text>
        <Icon name={icon} size={16} color={color} />
        <Text kind="label" color={color}>
          {t(label)}
        </Text>
      </View>
      <Text kind="caption" tone="secondary">
        {t('scene.executeSummary', item.counts)}
      </Text>
      {isOpen && <Steps siteId={siteId} run={item} sceneId={item.sceneId || filter} />}
    </Card>
  );
}

function Steps({ siteId, run: { executeId, status }, sceneId }: { siteId: string; run: SceneLogEntry; sceneId: string }) {
  const { t } = useTranslation();
  const query = useSceneRunSteps(siteId, executeId, sceneId, status);
  const steps = buildSceneLogChildItems(query.data);
  return (
    <LoadState of={executeId ? query : []}>
      {steps.length === 0 && <Text tone="secondary">{t('scene.noActionConfig')}</Text>}
      {steps.map((step) => (
        <SceneLogChildRow key={step.id} item={step} />
      ))}
    </LoadState>
  );
}

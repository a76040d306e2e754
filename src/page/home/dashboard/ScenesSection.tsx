/*
 * Lists the site's scenes as cards in a sideways row and lets the user run one by pressing it. The
 * scenes and the latest log come from one hook, the running from another, and the callbacks
 * between them read the data again after a run. The id of the running scene marks its card as busy
 * and holds the row still. A site without scenes gets a button that leads to the scene form
 * instead.
 */
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { SceneLatestLogBar } from '@/components/scene/SceneLatestLogBar';
import { SceneShortcutCard } from '@/components/scene/SceneShortcutCard';
import { useSceneRun } from '@/components/scene/useSceneRun';
import { Card } from '@/components/ui/Card';
import { colors } from '@/components/ui/colors';
import { Icon } from '@/components/ui/Icon';
import { LoadState } from '@/components/ui/LoadState';
import { Skeleton } from '@/components/ui/Skeleton';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebounced } from '@/hooks/navigation';
import type { Zone } from '@/lib/siteTime';
import { useDashboardScenes } from './useDashboard';

export function ScenesSection({ siteId, siteTimezone }: { siteId: string; siteTimezone: Zone }) {
  const { t } = useTranslation();
  const navigate = useDebounced();
  // The empty default lets the length test and the map below work while no list has come yet.
  const { scenes = [], state, latestLog, readScenes, readLatestLog } = useDashboardScenes(siteId);
  // The hook may have something to ask about a run; `question` is what it wants shown, so it has
  // to be rendered at the end of the card.
  const { run, runningId, question } = useSceneRun({
    siteId,
    // A run reads the log and the scenes side by side, neither waiting for the other; its outcome
    // reads the log alone.
    onRun: () => void Promise.all([readLatestLog(), readScenes()]),
    onOutcome: () => void readLatestLog(),
  });

  // The row takes back 16 on each side and pads its content by the same 16, so cards scroll
  // through the card's inset while the first still starts in line with the title. The negative
  // vertical margin of the link takes 20 off the height it adds to the heading row.
  return (
    <Card style={{ gap: 12 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center' }}>
        <Text strong flex={1}>
          {t('home.smartScenes')}
        </Text>
        <Touchable
          role="link"
          onPress={() => navigate('/page/scene/scene-config?tab=home')}
          style={{ flexDirection: 'row', alignItems: 'center', marginVertical: -10 }}
        >
          <Text kind="label" tone="secondary">
            {t('home.viewAll')}
          </Text>
          <Icon name="chevron-right" size={18} color={colors.quiet} />
        </Touchable>
      </View>
      <LoadState state={state} onRetry={() => void readScenes()} skeleton={<Skeleton height={132} borderRadius={20} />}>
        {scenes.length > 0 ? (
          <ScrollView
            horizontal
            showsHorizontalScrollIndicator={false}
            scrollEnabled={!runningId}
            style={{ marginHorizontal: -16 }}
            contentContainerStyle={{ paddingHorizontal: 16 }}
          >
            {scenes.map((scene, index) => (
              <SceneShortcutCard
                key={scene.id}
                scene={scene}
                busy={runningId === scene.id}
                onPress={() => run(scene)}
                style={index === scenes.length - 1 ? { marginRight: 0 } : undefined}
              />
            ))}
          </ScrollView>
        ) : (
          <Touchable
            onPress={() => navigate('/page/scene/scene-form')}
            style={{ minHeight: 96, alignItems: 'center', justifyContent: 'center', gap: 8, borderRadius: 12, backgroundColor: colors.card }}
          >
            <Icon name="plus" size={28} color={colors.pictogram} />
            <Text kind="label" tone="secondary">
              {t('home.emptyNoScene')}
            </Text>
          </Touchable>
        )}
      </LoadState>
      <SceneLatestLogBar log={latestLog} siteTimezone={siteTimezone} marginTop={0} />
      {question}
    </Card>
  );
}

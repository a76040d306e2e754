/*
 * Lays out a site's scenes as a horizontal row of tiles, with a link to the full list above and
 * the latest run below. The scene list and the latest run come from two separate queries, so the
 * tiles wait for the first alone. A tap on a tile goes to `useSceneRun`, whose `runningId` comes
 * back to mark the busy tile and block the others. With no scenes to show, one large tile leads to
 * the form for a new one.
 */
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { useDebounced } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import type { Zone } from '@/lib/siteTime';
import { mapSceneListToSceneCards, splitSceneCardsByTab } from '@/models/scenes/sceneCards';
import { useLatestRun, useScenes } from '@/queries/scenes';
import { Card } from '../ui/Card';
import { Icon } from '../ui/Icon';
import { LoadState } from '../ui/LoadState';
import { Skeleton } from '../ui/Skeleton';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { SceneLatestLogBar } from './SceneLatestLogBar';
import { SceneShortcutCard } from './SceneShortcutCard';
import { getTileSizes, SCENE_TILE_WIDTH } from './sceneTile';
import { useSceneRun } from './useSceneRun';

type Props = {
  siteId: string;
  siteTimezone: Zone;
  /** Leaves those out that arm and disarm: they have a tab of their own. */
  isSmartHome?: boolean;
  /** The words of the home tab unless given. */
  title?: string;
  linkText?: string;
  emptyText?: string;
  /** How wide the tiles are, and how far apart. */
  tiles?: { width: number; gap: number };
};

/**
 * A shared constant serves as the default, so callers that pass no `tiles` get the same object at
 * each render.
 */
const largeTiles = { width: SCENE_TILE_WIDTH, gap: 14 };

/** The scenes of a site as tiles to run, and what the latest run did. */
export function ScenesSection({ siteId, siteTimezone, isSmartHome = false, title, linkText, emptyText, tiles = largeTiles }: Props) {
  const { t } = useTranslation();
  // Both the link and the empty tile navigate through this one debounced function.
  const navigate = useDebounced();
  const list = useScenes(siteId);
  // The same flag narrows the latest run as well as the tiles, so that the bar below fits what is
  // shown above.
  const latestRun = useLatestRun(siteId, isSmartHome ? 'smart_home' : undefined);
  // An empty `runningId` means that nothing runs. While it is set, the row can't be scrolled and
  // the tiles other than the running one are disabled. `question` has to be rendered here, or the
  // dialog for a scene without actions would not appear.
  const { run, runningId, question } = useSceneRun(siteId);
  // Until the query has data this maps an empty list; `LoadState` stands around the tiles
  // meanwhile.
  const cards = mapSceneListToSceneCards(list.data ?? [], (key) => t(key));
  // The split comes before the check for emptiness, so a site whose scenes all belong to the other
  // tab shows the empty tile.
  const scenes = isSmartHome ? splitSceneCardsByTab(cards).homeCards : cards;

  return (
    <Card style={{ gap: 12 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center' }}>
        <Text strong flex={1}>
          {title ?? t('home.smartScenes')}
        </Text>
        <Touchable
          role="link"
          onPress={() => navigate('/page/scene/scene-config?tab=home')}
          style={{ flexDirection: 'row', alignItems: 'center', marginVertical: -10 }}
        >
          <Text kind="label" tone="secondary">
            {linkText ?? t('home.viewAll')}
          </Text>
          <Icon name="chevron-right" size={18} color={colors.quiet} />
        </Touchable>
      </View>
      <LoadState of={list} skeleton={<Skeleton height={getTileSizes(tiles.width).height} borderRadius={20} />}>
        {scenes.length > 0 ? (
          <ScrollView
            horizontal
            showsHorizontalScrollIndicator={false}
            scrollEnabled={!runningId}
            style={{ marginHorizontal: -16 }}
            contentContainerStyle={{ paddingHorizontal: 16, gap: tiles.gap }}
          >
            {scenes.map((scene) => (
              <SceneShortcutCard
                key={scene.id}
                scene={scene}
                busy={runningId === scene.id}
                disabled={runningId !== '' && runningId !== scene.id}
                onPress={() => run(scene)}
                width={tiles.width}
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
              {emptyText ?? t('home.emptyNoScene')}
            </Text>
          </Touchable>
        )}
      </LoadState>
      <SceneLatestLogBar log={latestRun.data ?? null} siteTimezone={siteTimezone} marginTop={0} />
      {question}
    </Card>
  );
}

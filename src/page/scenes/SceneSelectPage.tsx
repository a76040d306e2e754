import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Icon } from '@/components/ui/Icon';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebouncedCallbackReplace } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { mapSceneRecommendListToSceneCards, type SceneRecommendCard } from '@/models/scenes/sceneCards';
import { nameByTemplate } from '@/models/scenes/sceneTemplates';
import { useRecommendedScenes } from '@/queries/scenes';
import { useSceneParams, type SceneParams } from './sceneRoute';

/** What kind of scene it is: the form takes over its picture, and its name unless one was typed. */
export function SceneSelectPage() {
  const { t } = useTranslation();
  const params = useSceneParams();
  const replace = useDebouncedCallbackReplace();
  const recommended = useRecommendedScenes();
  const cards = mapSceneRecommendListToSceneCards(recommended.data ?? [], (key) => t(key));
  const [chosenId, setChosenId] = useState(params.activeSceneId ?? '');
  const chosen = cards.find(({ id }) => id === chosenId);

  const goBackWith = (changes: SceneParams = {}) => replace({ pathname: '/page/scene/scene-form', params: { ...params, ...changes } });

  const confirm = ({ id, name, sceneType = '' }: SceneRecommendCard) =>
    goBackWith({ activeSceneId: id, sceneType, sceneName: nameByTemplate(params.sceneName, params.activeSceneId ?? '', name, (key) => t(key)) });

  return (
    <Screen
      title={t('scene.selectScene')}
      onBackPress={() => goBackWith()}
      footer={<Button label={[t('common.confirm'), chosen?.name].filter(Boolean).join(' · ')} disabled={!chosen} onPress={() => chosen && confirm(chosen)} />}
    >
      <LoadState of={recommended} isEmpty={cards.length === 0} emptyText={t('common.noData')}>
        <View role="radiogroup" aria-label={t('scene.selectScene')} style={{ flexDirection: 'row', flexWrap: 'wrap', rowGap: 16 }}>
          {cards.map((card) => (
            <View key={card.id} style={{ width: '33.3%', paddingHorizontal: 6 }}>
              <SceneTile item={card} selected={card.id === chosenId} onPress={() => setChosenId(card.id)} />
            </View>
          ))}
        </View>
      </LoadState>
    </Screen>
  );
}

const SceneTile = ({ item, selected, onPress }: { item: SceneRecommendCard; selected: boolean; onPress: () => void }) => (
  <Touchable role="radio" aria-checked={selected} label={item.name} onPress={onPress} style={{ alignItems: 'center', gap: 8 }}>
    <View
      style={{
        width: '100%',
        aspectRatio: 1,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: 16,
        borderWidth: 1,
        borderColor: selected ? colors.accent : colors.line,
        backgroundColor: selected ? 'rgba(10,132,255,0.18)' : colors.card,
      }}
    >
      <Icon name={item.icon} size={38} color={selected ? colors.text : colors.pictogram} />
      {selected && (
        <View
          style={{
            position: 'absolute',
            top: 6,
            right: 6,
            width: 20,
            height: 20,
            borderRadius: 10,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: colors.accent,
          }}
        >
          <Icon name="check" size={14} />
        </View>
      )}
    </View>
    <Text kind="label" numberOfLines={2} textAlign="center">
      {item.name}
    </Text>
  </Touchable>
);

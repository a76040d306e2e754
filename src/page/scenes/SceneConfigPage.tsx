import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSceneRun } from '@/components/scene/useSceneRun';
import { AppHeader } from '@/components/ui/AppHeader';
import { Card } from '@/components/ui/Card';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { DeviceActionMenu } from '@/components/ui/DeviceActionMenu';
import { Empty } from '@/components/ui/Empty';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { LoadState } from '@/components/ui/LoadState';
import { PageBackground } from '@/components/ui/PageBackground';
import { TabRow } from '@/components/ui/TabRow';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { leaveOr, useNavigateOnce } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { useTextParams } from '@/hooks/useTextParams';
import { colors } from '@/lib/colors';
import { mapSceneListToSceneCards, sceneConfigTabToSceneCategory, splitSceneCardsByTab, toSceneCategory, type SceneCardItem } from '@/models/scenes/sceneCards';
import { removeScene, useScenes } from '@/queries/scenes';
import { showConfirm } from '@/stores/events';
import { useSelectedSiteId } from '@/stores/site';
import { showToast } from '@/stores/toast';

type Tab = 'home' | 'security';

const goBack = leaveOr('/(tabs)/smartHome');

/** The scenes of the site: run, open, change, delete; those that arm and disarm it stand apart. */
export function SceneConfigPage() {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const navigate = useNavigateOnce();
  const siteId = useSelectedSiteId();
  const opened = useTextParams<'tab'>().tab;
  const [tab, setTab] = useState<Tab>(opened === 'security' ? 'security' : 'home');
  const category = sceneConfigTabToSceneCategory(tab);
  const list = useScenes(siteId, category);
  const { homeCards, securityCards } = splitSceneCardsByTab(mapSceneListToSceneCards(list.data ?? [], (key) => t(key)));
  const cards = tab === 'security' ? securityCards : homeCards;

  const { run, runningId, question } = useSceneRun(siteId);
  const [deletedId, setDeletedId] = useState('');
  const removal = useAction((sceneId: string) => removeScene(siteId, sceneId, category), {
    of: siteId,
    onDone: () => showToast(t('common.deleteSuccess'), { type: 'success', duration: 2000 }),
    failureText: 'scene.deleteFailed',
  });

  function askToDelete({ sceneId = '', name }: SceneCardItem) {
    const remove = () => {
      setDeletedId(sceneId);
      void removal.run(sceneId);
    };
    showConfirm(t('scene.deleteScene'), t('scene.confirmDeleteScene', { name }), remove, undefined, t('common.delete'), t('common.cancel'), { danger: true });
  }
  // A scene keeps the category that it has, also where the tab would name another.
  const getAddress = ({ sceneId = '', name, sceneType = '', sceneCategory }: SceneCardItem) => ({
    sceneId,
    homeId: siteId,
    sceneName: name,
    sceneType,
    sceneCategory: toSceneCategory(sceneCategory ?? category),
  });

  return (
    <PageBackground>
      <AppHeader
        title={t('scene.sceneManagement')}
        onBackPress={goBack}
        options={{
          headerRight: () =>
            tab === 'home' && siteId ? (
              <IconButton icon="plus" size={26} label={t('scene.addScene')} onPress={() => navigate('/page/scene/scene-form?sceneCategory=smart_home')} />
            ) : null,
        }}
      />
      <TabRow
        tabs={[
          { key: 'home', label: t('scene.tabSmartHome') },
          { key: 'security', label: t('scene.tabSecurity') },
        ]}
        activeTab={tab}
        onTabChange={setTab}
        style={{ marginHorizontal: 16, marginVertical: 8 }}
      />
      {siteId ? (
        <ScrollView
          style={{ flex: 1 }}
          refreshControl={<RefreshControl {...list.pull} tintColor={colors.quiet} />}
          contentContainerStyle={{ flexGrow: 1, gap: 12, padding: 16 }}
        >
          <LoadState of={list} isEmpty={cards.length === 0} emptyText={t('scene.noScene')}>
            {cards.map((card) => (
              <SceneCard
                key={card.id}
                card={card}
                isBusy={runningId === card.id || (removal.isBusy && deletedId === card.sceneId)}
                isRunning={runningId !== ''}
                onOpen={() => navigate({ pathname: '/page/scene/scene-detail', params: getAddress(card) })}
                onExecute={() => run(card)}
                onEdit={() => {
                  const { sceneName: _name, sceneType: _type, ...address } = getAddress(card);
                  navigate({ pathname: '/page/scene/scene-form', params: { mode: 'edit', ...address } });
                }}
                onDelete={tab === 'home' ? () => askToDelete(card) : undefined}
              />
            ))}
          </LoadState>
        </ScrollView>
      ) : (
        <Empty text={t('scene.selectPlantFirst')} />
      )}
      {cards.length > 0 && (
        <Text kind="caption" tone="secondary" textAlign="center" padding={12} paddingBottom={bottom + 12}>
          {t(runningId ? 'scene.sceneExecuting' : 'scene.clickPlayToExecute')}
        </Text>
      )}
      {question}
    </PageBackground>
  );
}

type CardProps = {
  card: SceneCardItem;
  isBusy: boolean;
  /** Some scene runs: no other starts meanwhile. */
  isRunning: boolean;
  onOpen: () => void;
  onExecute: () => void;
  onEdit: () => void;
  onDelete?: () => void;
};

function SceneCard({ card, isBusy, isRunning, onOpen, onExecute, onEdit, onDelete }: CardProps) {
  const { t } = useTranslation();
  const isActive = card.sceneExecuteStatus === 1;
  const hasId = card.sceneId !== undefined;
  return (
    <Card
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: 12,
        padding: 10,
        opacity: isBusy ? 0.55 : 1,
        ...(isActive && { backgroundColor: 'rgba(10,132,255,0.22)' }),
      }}
    >
      <Touchable
        label={isActive ? `${card.name}, ${t('scene.sceneExecuting')}` : card.name}
        disabled={!hasId || isRunning || isBusy}
        onPress={onOpen}
        style={{ flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 12 }}
      >
        <View style={{ width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.raised }}>
          <Icon name={card.icon} size={24} color={colors.pictogram} />
        </View>
        <Text strong flex={1} numberOfLines={2}>
          {card.name}
        </Text>
      </Touchable>
      <Touchable
        label={`${t('scene.executeScene')}, ${card.name}`}
        busy={isBusy}
        disabled={!hasId || isRunning}
        onPress={onExecute}
        style={{ width: 44, height: 44, borderRadius: 22, alignItems: 'center', backgroundColor: isActive ? colors.accent : colors.raised }}
      >
        {isBusy ? <CupertinoActivityIndicator color={colors.text} /> : <Icon name="play" size={22} />}
      </Touchable>
      {hasId && <SceneMenu disabled={isBusy} onEdit={onEdit} onDelete={onDelete} />}
    </Card>
  );
}

/** The shared menu of dots, in the words of scenes. */
function SceneMenu({ disabled, onEdit, onDelete }: { disabled: boolean; onEdit: () => void; onDelete?: () => void }) {
  const { t } = useTranslation();
  return (
    <DeviceActionMenu
      disabled={disabled}
      entries={[
        { key: 'edit', text: t('common.edit'), onPress: onEdit },
        ...(onDelete ? [{ key: 'delete', text: t('common.delete'), isDanger: true, onPress: onDelete }] : []),
      ]}
    />
  );
}

import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { SmartHomeDevicePicture } from '@/components/devicePictures/DeviceVisualImage';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { TabRow } from '@/components/ui/TabRow';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebouncedCallbackReplace } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { colors } from '@/lib/colors';
import { readNumber } from '@/lib/read';
import { toText, withDecimalPoint } from '@/lib/text';
import {
  appendSceneAction,
  hasSceneActionDuplicate,
  parseSceneItemsParam,
  sceneDeviceItemToDraft,
  serializeSceneItemsParam,
} from '@/models/scenes/sceneActions';
import {
  buildSceneActionControlSelectionKey,
  mapSceneActionRows,
  sceneControlGroup,
  sceneControlRequiresValue,
  type SceneActionRowItem,
  type SceneActionTab,
} from '@/models/scenes/sceneControls';
import { readSceneDevices, useSceneDevices, useSceneDeviceTypes } from '@/queries/scenes';
import { ServiceRefusal } from '@/services/answers';
import { resolveSceneActionImageSource } from './sceneActionImage';
import { ControlSheet, type ChosenControl } from './ControlSheet';
import { useSceneParams } from './sceneRoute';

/** Adds to a scene what a device does, or every device of one kind. */
export function AddSceneActionPage() {
  const { t } = useTranslation();
  const params = useSceneParams();
  const { homeId: siteId } = params;
  const replace = useDebouncedCallbackReplace();
  const actions = parseSceneItemsParam(params.sceneItems);
  const [tab, setTab] = useState<SceneActionTab>('byDeviceType');
  const [rowId, setRowId] = useState('');
  const [isSheetOpen, setSheetOpen] = useState(false);
  /** What was chosen for each row, the latest first. */
  const [chosen, setChosen] = useState<Record<string, ChosenControl[]>>({});

  const types = useSceneDeviceTypes(siteId, tab === 'byDeviceType');
  const devices = useSceneDevices(siteId, tab === 'byDevice');
  const rows = mapSceneActionRows({
    activeTab: tab,
    deviceTypes: types.data ?? [],
    devices: devices.data ?? [],
    selectedDeviceType: tab === 'byDeviceType' ? rowId : '',
    selectedDeviceId: tab === 'byDevice' ? rowId : '',
  });
  const row = rows.find(({ id }) => id === rowId);
  const getKey = (id: string) => buildSceneActionControlSelectionKey(tab, { deviceId: id, deviceType: id });
  const getChosen = (id: string) => chosen[getKey(id)] ?? [];
  const [choice] = getChosen(rowId);

  const goBackWith = (sceneItems: string) => replace({ pathname: '/page/scene/scene-form', params: { ...params, sceneItems } });

  const save = useAction(
    async () => {
      if (!choice) return '';
      const { control, value } = choice;
      const group = sceneControlGroup(control);
      const found = tab === 'byDevice' ? (devices.data ?? []).filter(({ deviceId }) => toText(deviceId) === rowId) : await readSceneDevices(siteId, rowId);
      const usable = found.filter(({ deviceId }) => toText(deviceId));
      if (usable.length === 0) throw new ServiceRefusal(t('common.noData'));
      // One clash and none is added: half a kind would surprise.
      if (usable.some(({ deviceId }) => hasSceneActionDuplicate(actions, { deviceId: toText(deviceId), controlGroup: group }))) throw new ServiceRefusal();
      const number = sceneControlRequiresValue(control) ? readNumber(withDecimalPoint(value)) : undefined;
      const added = usable.map((device, index) => sceneDeviceItemToDraft(device, index, control.actionItemField, control.actionItemFieldName, number, group));
      return serializeSceneItemsParam(added.reduce(appendSceneAction, actions));
    },
    { of: siteId, failureText: 'common.operationFailed', onDone: (sceneItems) => sceneItems && goBackWith(sceneItems) },
  );

  function open({ id }: SceneActionRowItem) {
    setRowId(id);
    setSheetOpen(true);
  }

  return (
    <Screen
      title={t('scene.addAction')}
      isSaving={save.isBusy}
      onBackPress={() => goBackWith(params.sceneItems ?? '')}
      footer={
        <Button
          label={t(save.isBusy ? 'scene.saveInProgress' : 'save')}
          busy={save.isBusy}
          disabled={!row || !toText(choice?.control.actionItemField)}
          onPress={() => void save.run()}
        />
      }
    >
      <TabRow
        tabs={[
          { key: 'byDeviceType', label: t('scene.chooseByDeviceType') },
          { key: 'byDevice', label: t('scene.chooseByDevice') },
        ]}
        activeTab={tab}
        onTabChange={(next) => {
          setTab(next);
          setRowId('');
        }}
      />
      <LoadState of={tab === 'byDeviceType' ? types : devices} isEmpty={rows.length === 0}>
        {rows.map((item) => (
          <ActionRow key={item.id} item={item} choice={item.selected ? choice : undefined} onPress={() => open(item)} />
        ))}
      </LoadState>
      <ControlSheet
        key={getKey(rowId)}
        open={isSheetOpen}
        title={row?.title ?? ''}
        siteId={siteId}
        device={tab === 'byDevice' ? { deviceId: rowId, deviceType: row?.deviceType } : { deviceType: rowId }}
        chosen={getChosen(rowId)}
        onClose={() => setSheetOpen(false)}
        onConfirm={(next) => {
          setChosen({ ...chosen, [getKey(rowId)]: [next, ...getChosen(rowId)] });
          setSheetOpen(false);
        }}
      />
    </Screen>
  );
}

function ActionRow({ item, choice, onPress }: { item: SceneActionRowItem; choice?: ChosenControl; onPress: () => void }) {
  const action = choice && [toText(choice.control.actionItemFieldName), choice.value].filter(Boolean).join(' ');
  return (
    <Touchable aria-pressed={item.selected} onPress={onPress}>
      <Card
        style={{
          flexDirection: 'row',
          alignItems: 'center',
          gap: 12,
          padding: 12,
          borderWidth: 1,
          borderColor: item.selected ? colors.accent : 'transparent',
        }}
      >
        <SmartHomeDevicePicture name={resolveSceneActionImageSource(item)} size={44} />
        <View style={{ flex: 1 }}>
          <Text strong numberOfLines={1}>
            {item.title}
          </Text>
          {action ? (
            <Text kind="caption" tone="accent">
              {action}
            </Text>
          ) : null}
        </View>
        <Icon name="chevron-right" size={22} color={colors.quiet} />
      </Card>
    </Touchable>
  );
}

import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AppSheet } from '@/components/ui/AppSheet';
import { Button } from '@/components/ui/Button';
import { Chip } from '@/components/ui/Chip';
import { LoadState } from '@/components/ui/LoadState';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { readNumber } from '@/lib/read';
import { toText, withDecimalPoint } from '@/lib/text';
import { sceneControlDefaultValue, sceneControlRequiresValue, type SceneItemControl } from '@/models/scenes/sceneControls';
import { useSceneControls } from '@/queries/scenes';

/** A control, with the value that was typed where it takes one. */
export type ChosenControl = { control: SceneItemControl; value: string };

type Props = {
  open: boolean;
  title: string;
  siteId: string;
  device: { deviceId?: string; deviceType?: string };
  /** What was chosen here before, the latest first. */
  chosen: readonly ChosenControl[];
  onClose: () => void;
  onConfirm: (chosen: ChosenControl) => void;
};

const getKey = ({ actionItemField, actionItemFieldName }: SceneItemControl) => toText(actionItemField) || toText(actionItemFieldName);

/** What a device, or each of its kind, is to do. */
export function ControlSheet({ open, title, siteId, device, chosen, onClose, onConfirm }: Props) {
  const { t } = useTranslation();
  const query = useSceneControls(siteId, device);
  const { data: controls = [] } = query;
  const [pending, setPending] = useState(chosen[0]);
  const needsValue = pending !== undefined && sceneControlRequiresValue(pending.control);
  const isComplete = pending !== undefined && (!needsValue || readNumber(withDecimalPoint(pending.value.trim())) !== undefined);

  function choose(control: SceneItemControl) {
    // Whoever comes back to a control finds the value that they gave it.
    const known = [pending, ...chosen].find((one) => one && getKey(one.control) === getKey(control));
    setPending({ control, value: known?.value ?? (sceneControlRequiresValue(control) ? toText(sceneControlDefaultValue(control)) : '') });
  }

  return (
    <AppSheet
      open={open}
      onOpenChange={(isOpen) => {
        if (isOpen) return;
        setPending(chosen[0]);
        onClose();
      }}
    >
      <AppSheet.Frame style={{ gap: 16, padding: 16 }}>
        <DialogTitle>{title || t('scene.controlType')}</DialogTitle>
        <Text tone="secondary">{t('scene.chooseAction')}</Text>
        <LoadState of={query} isEmpty={controls.length === 0} emptyText={t('common.noData')}>
          {/* However many there are, the value and the button below stay in reach. */}
          <AppSheet.ScrollView
            style={{ flexGrow: 0 }}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={{ flexDirection: 'row', flexWrap: 'wrap', gap: 10 }}
          >
            {controls.map((control, index) => (
              <Chip
                key={getKey(control) || index}
                label={toText(control.actionItemFieldName) || toText(control.actionItemField) || '--'}
                selected={pending !== undefined && getKey(pending.control) === getKey(control)}
                onPress={() => choose(control)}
              />
            ))}
          </AppSheet.ScrollView>
        </LoadState>
        {needsValue && (
          <TextField
            label={t('strategy.paramValue')}
            placeholder={t('strategy.paramInputPlaceholder')}
            keyboardType="numeric"
            value={pending.value}
            onChangeText={(value) => setPending({ ...pending, value })}
          />
        )}
        <Button label={t('common.confirm')} disabled={!isComplete} onPress={() => pending && onConfirm({ ...pending, value: pending.value.trim() })} />
      </AppSheet.Frame>
    </AppSheet>
  );
}

/*
 * Draws one slot of a schedule as a section of rows and hands every change to its parent. The card
 * keeps no copy of the slot: switches and the value dialog both go through setValue, which passes
 * a new draft to onChange, and the rows change once that draft comes back as a prop. Mode and
 * times are chosen elsewhere, so their rows only call the open callbacks.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { IconButton } from '@/components/ui/IconButton';
import { ListRow } from '@/components/ui/ListRow';
import { Section } from '@/components/ui/Section';
import { EDIT_SWITCH, EDIT_VALUE, getParamKey, getParamName, getParamValue, isKind, setParamValue, toSwitchValue } from '@/models/strategies/params';
import type { ScheduleSlotDraft } from '@/models/strategies/slots';
import { formatTime } from '@/models/strategies/slotTimes';
import type { StrategyParam } from '@/services/api/strategy';
import { ParamValueDialog } from '../ParamValueDialog';

type Props = {
  title: string;
  /** What the row of the slot's mode is called. */
  modeLabel: string;
  slot: ScheduleSlotDraft;
  onOpenMode: () => void;
  onOpenTimes: () => void;
  onChange: (slot: ScheduleSlotDraft) => void;
  onRemove: () => void;
  isRemoving?: boolean;
};

/** One time slot with its mode, its times and the parameters that hold in it. */
export function SlotCard({ title, modeLabel, slot, onOpenMode, onOpenTimes, onChange, onRemove, isRemoving = false }: Props) {
  const { t } = useTranslation();
  // The parameter whose dialog is open; null keeps the dialog closed.
  const [edited, setEdited] = useState<StrategyParam | null>(null);
  const nameOf = (param: StrategyParam) => getParamName(param, t(isKind(param, EDIT_SWITCH) ? 'vendors.switch' : 'vendors.param'));
  // Parameters are addressed by key, and the draft goes up whole, so the slot's id, mode and times
  // stay as they are.
  const setValue = (param: StrategyParam, value: string) => onChange({ ...slot, paramList: setParamValue(slot.paramList, getParamKey(param), value) });
  const times = `${formatTime(slot.start)} ~ ${formatTime(slot.end)}`;
  return (
    <>
      <Section title={title}>
        <ListRow title={modeLabel} value={slot.modeName} onPress={onOpenMode} />
        <ListRow title={t('vendors.timeSlotSetting')} value={times} onPress={onOpenTimes} />
        {slot.paramList.map((param, index) => {
          const name = nameOf(param);
          if (isKind(param, EDIT_VALUE)) {
            // A parameter without a key can't be addressed by setValue, so its row gets no press
            // handler and only shows its value, or "-" when that is empty.
            return <ListRow key={index} title={name} value={getParamValue(param) || '-'} onPress={getParamKey(param) ? () => setEdited(param) : undefined} />;
          }
          // Parameters of other kinds get no row but stay in paramList, so they are not lost when
          // another one is edited.
          if (!isKind(param, EDIT_SWITCH)) return null;
          return (
            <ListRow
              key={index}
              title={name}
              toggle={{ value: getParamValue(param) === '1', onChange: (isSwitchedOn) => setValue(param, toSwitchValue(isSwitchedOn)) }}
            />
          );
        })}
        <View style={{ alignItems: 'flex-end', paddingHorizontal: 16, paddingVertical: 12 }}>
          <IconButton icon="trash-can-outline" label={`${t('common.delete')}, ${times}`} disabled={isRemoving} onPress={onRemove} />
        </View>
      </Section>
      <ParamValueDialog
        open={edited !== null}
        title={edited ? nameOf(edited) : ''}
        value={edited ? getParamValue(edited) : ''}
        placeholder={t('vendors.enterValue')}
        onClose={() => setEdited(null)}
        onConfirm={(value) => {
          // The dialog is open only while edited is set, which is what the assertion relies on.
          setValue(edited!, value);
          setEdited(null);
        }}
      />
    </>
  );
}

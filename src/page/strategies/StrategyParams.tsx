/*
 * Lists a strategy's parameters and turns edits into a new list for the owner. Switches change at
 * once, while values go through a dialog or, if the owner takes over, through a page of their own.
 * The only state is which parameter the dialog is open for.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { ListRow } from '@/components/ui/ListRow';
import { EDIT_SWITCH, EDIT_VALUE, getParamKey, getParamName, getParamValue, isKind, isOn, setParamValue, toSwitchValue } from '@/models/strategies/params';
import type { StrategyParam } from '@/services/api/strategy';
import { ParamValueDialog } from './ParamValueDialog';

type RowProps = { param: StrategyParam; onOpen: () => void; onToggle: (isSwitchedOn: boolean) => void };

/** A parameter with its value, or with its switch. */
function StrategyParamRow({ param, onOpen, onToggle }: RowProps) {
  const name = getParamName(param);
  // The kind decides what a row can do: a switch toggles in place, an editable value opens on
  // press, and any other kind is shown without a press handler.
  if (isKind(param, EDIT_SWITCH)) return <ListRow title={name} toggle={{ value: isOn(param), onChange: onToggle }} />;
  return <ListRow title={name} value={getParamValue(param)} onPress={isKind(param, EDIT_VALUE) ? onOpen : undefined} />;
}

type Props = {
  params: StrategyParam[];
  /**
   * Receives the whole list with one parameter changed; the owner must pass it back as `params`
   * for the change to show.
   */
  onChange: (params: StrategyParam[]) => void;
  /** Opens a parameter that has a page of its own; false leaves it to the dialog. */
  onOpen?: (param: StrategyParam) => boolean;
};

/** A strategy's parameters. Nothing is sent before the strategy is saved. */
export function StrategyParams({ params, onChange, onOpen }: Props) {
  const { t } = useTranslation();
  // Null keeps the dialog closed. Without `onOpen`, or when it returns false, a press puts the
  // parameter here; a true from `onOpen` leaves this null.
  const [edited, setEdited] = useState<StrategyParam | null>(null);
  const close = () => setEdited(null);
  return (
    <View>
      {params.map((param, index) => (
        <StrategyParamRow
          key={index}
          param={param}
          onOpen={() => !onOpen?.(param) && setEdited(param)}
          onToggle={(isSwitchedOn) => onChange(setParamValue(params, getParamKey(param), toSwitchValue(isSwitchedOn)))}
        />
      ))}
      <ParamValueDialog
        open={edited !== null}
        title={edited ? getParamName(edited, t('vendors.paramValue')) : ''}
        value={edited ? getParamValue(edited) : ''}
        placeholder={t('vendors.enterParamValue')}
        onClose={close}
        onConfirm={(value) => {
          // `edited` can't be null here, as the dialog is open only while it is set. The value is
          // put into the current `params` by key, so changes to other parameters are kept.
          onChange(setParamValue(params, getParamKey(edited!), value));
          close();
        }}
      />
    </View>
  );
}

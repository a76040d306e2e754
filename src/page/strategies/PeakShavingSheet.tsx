/*
 * Edits the parameters of one strategy in a bottom sheet and saves them. The owner opens the sheet
 * by passing a strategy and closes it by passing null. The sheet remembers the last strategy it
 * was given, and the form inside keeps its own copy of the parameters until they are saved.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AppSheet } from '@/components/ui/AppSheet';
import { Button } from '@/components/ui/Button';
import { CloseButton } from '@/components/ui/CloseButton';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { toText } from '@/lib/text';
import { getParamName, getParamValue } from '@/models/strategies/params';
import { saveStrategy } from '@/queries/strategies';
import type { StrategyParam, VendorStrategy } from '@/services/api/strategy';
import { PEAK_SHAVING, readParamList } from './workModeCards';
import { useStrategyAction } from './useStrategyAction';

type Props = { siteId: string; strategy: VendorStrategy | null; onClose: () => void };

/** The bounds between which the battery cuts the peaks of what the home draws. */
export function PeakShavingSheet({ siteId, strategy, onClose }: Props) {
  const { t } = useTranslation();
  // The last strategy that wasn't null. It keeps the form filled while the sheet closes, when
  // `strategy` is null already.
  const [shown, setShown] = useState(strategy);
  // Setting state during render makes React render again at once, without first showing the old
  // strategy. The comparison ends the loop, and a null is skipped so that the contents remain.
  if (strategy && strategy !== shown) setShown(strategy);
  // The form's key is the strategy's content: a new object with equal content keeps what was
  // typed, while different content mounts a new form and drops it.
  return (
    <AppSheet open={strategy !== null} onOpenChange={(isOpen) => !isOpen && onClose()} disableDrag label={t('vendors.peakShaving')}>
      <AppSheet.Frame style={{ gap: 16, paddingTop: 0 }}>
        {shown && <Form key={JSON.stringify(shown)} siteId={siteId} strategy={shown} onClose={onClose} />}
      </AppSheet.Frame>
    </AppSheet>
  );
}

function Form({ siteId, strategy, onClose }: Props & { strategy: VendorStrategy }) {
  const { t } = useTranslation();
  // Read once at mount; from then on the edits live here, and closing without saving sends
  // nothing.
  const [params, setParams] = useState(() => readParamList(strategy));
  // The parameters are passed in when the action runs. The schedule flag goes back as it came,
  // reduced to 1 or 0: anything but the number 1, a missing flag included, is sent as 0.
  const save = useStrategyAction(
    siteId,
    (paramList: StrategyParam[]) =>
      saveStrategy(siteId, {
        strategyName: strategy.strategyName ?? '',
        strategyMode: toText(strategy.strategyMode) || PEAK_SHAVING,
        type: 1,
        scheduleEnabled: strategy.scheduleEnabled === 1 ? 1 : 0,
        paramList,
      }),
    { success: 'common.saveSuccess', refusal: 'vendors.saveFailed', onDone: onClose },
  );
  // Fields are matched by position, which holds because this list is neither reordered nor resized
  // here. Typing copies the one parameter at that position and leaves the others as they are. The
  // fields are locked during a save, so they keep showing what was sent.
  return (
    <>
      <View style={{ flexDirection: 'row', alignItems: 'center' }}>
        <Text role="heading" aria-level={1} kind="title" flex={1}>
          {t('vendors.peakShaving')}
        </Text>
        <CloseButton onPress={onClose} />
      </View>
      {params.map((param, position) => (
        <TextField
          key={position}
          label={getParamName(param, t('vendors.param'))}
          value={getParamValue(param)}
          onChangeText={(paramVal) => setParams(params.map((one, index) => (index === position ? { ...one, paramVal } : one)))}
          placeholder={t('vendors.enterValue')}
          editable={!save.isBusy}
          verbatim
        />
      ))}
      <Text kind="label" tone="secondary">
        {toText(strategy.strategyModeDesc) || t('vendors.peakShavingDesc')}
      </Text>
      <Button label={t('common.save')} busy={save.isBusy} onPress={() => void save.run(params)} />
    </>
  );
}

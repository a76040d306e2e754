/*
 * Runs the charger search in discovery mode only and hands the caller a single result. Choice,
 * search error, cancel button and back key all go through report(), which lets the first one win
 * and takes the search off the screen.
 */
import { useImperativeHandle, useRef, useState, type Ref } from 'react';
import { View } from 'react-native';
import { ChargingPileNetConfig } from '@/components/provisioning/ChargingPileNetConfig';
import { Button } from '@/components/ui/Button';
import { getPageTexts } from '@/i18n/pageTexts';
import { parseBluetoothDeviceSelection } from '@/services/assistant/chargerProvisioning';
import type { BluetoothPickResult } from '../host/results';
import { DialogPage } from './DialogPage';

type Props = {
  /** What the back key does. */
  ref?: Ref<() => void>;
  english?: boolean;
  onResult: (result: BluetoothPickResult) => void;
};

/** Lets the user choose a charger nearby. */
export function ChargerBluetoothModal({ ref, english = false, onResult }: Props) {
  const t = getPageTexts(english);
  // A ref and not state, because a second event can come before the next drawing; a cancel right
  // after a choice must not report again.
  const isReported = useRef(false);
  const [isOpen, setOpen] = useState(true);

  /** The search ends at once. */
  function report(result: BluetoothPickResult) {
    if (isReported.current) return;
    isReported.current = true;
    setOpen(false);
    onResult(result);
  }
  const cancel = () => report({ outcome: 'cancelled' });
  useImperativeHandle(ref, () => cancel);

  return (
    <DialogPage title={t('hostDialogs.chooseCharger')} footer={<Button kind="secondary" label={t('common.cancel')} onPress={cancel} />}>
      <View style={{ flex: 1 }}>
        {isOpen && (
          <ChargingPileNetConfig
            discoveryOnly
            discoveryEnglish={english}
            onDeviceSelected={(chosen) => {
              // A choice that can't be parsed is reported as 'failed', so the caller isn't left
              // waiting.
              const device = parseBluetoothDeviceSelection(chosen);
              report(device ? { outcome: 'selected', device } : { outcome: 'failed' });
            }}
            onDiscoveryError={(outcome) => report({ outcome })}
          />
        )}
      </View>
    </DialogPage>
  );
}

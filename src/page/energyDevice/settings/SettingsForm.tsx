/*
 * Edits a group of device settings and sends them. The stored texts seed useForm, each field
 * reports its changes there, and execute validates all leaves, asks for the control password where
 * a system switch has changed, and then runs the save, whose outcome is told in a toast. A detail
 * that arrives later replaces the texts only if nothing has been changed, so a reload doesn't wipe
 * out typing.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard, KeyboardAvoidingView, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useContainerControlPasswordGate } from '@/components/controlPassword/useContainerControlPasswordGate';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Empty } from '@/components/ui/Empty';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import { useForm } from '@/hooks/useForm';
import { useLeaveGuard } from '@/hooks/useLeaveGuard';
import { colors } from '@/lib/colors';
import { getSettingLeaves, getStoredTexts, type SettingDetail } from '@/models/energyDevices/settingForm';
import { saveDeviceSettings, type DeviceSettingQuery } from '@/queries/deviceSettings';
import { getFailureText } from '@/services/answers';
import { showToast } from '@/stores/toast';
import { ChoiceField } from './ChoiceField';
import { describeProblem, getFieldValidationMessage, getSaveResultMessage, getValueWidth, isSystemSwitch } from './fieldRules';
import { NumberField } from './NumberField';
import { SystemSwitchField } from './SystemSwitchField';

const TOAST_MS = 2400;

type Props = {
  /** What the device holds, as far as the app knows. */
  detail: SettingDetail;
  /**
   * Also says which home's control password is asked for and which device the save belongs to.
   */
  query: DeviceSettingQuery;
  sn?: string;
};

/** The settings of a device to change; only what was changed is sent. */
export function SettingsForm({ detail, query, sn }: Props) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  // Takes 1 and "1" alike; a missing status becomes NaN or 0 and counts as offline.
  const isOnline = Number(detail.communicationStatus) === 1;
  const stored = getStoredTexts(detail);
  const { values, isChanged, change, reset } = useForm({ stored });
  // What was typed and is stored by now gives way to what another phone sets later.
  const [followed, setFollowed] = useState(detail);
  // The state is set during render, so React starts over before anything is drawn from the old
  // detail. `followed` is updated even when the reset is skipped; otherwise the condition would
  // stay true and the render would repeat without end.
  if (detail !== followed) {
    setFollowed(detail);
    if (!isChanged) reset();
  }
  // Until the first press of the button only changed fields show a problem; from then on untouched
  // ones do too, as a stored value can itself be invalid.
  const [isChecked, setChecked] = useState(false);
  const gate = useContainerControlPasswordGate(query.homeId);
  useLeaveGuard(isChanged);

  const leaves = getSettingLeaves(detail);
  // Measured over all leaves and current texts, so every box gets the same width.
  const valueWidth = getValueWidth(leaves, values);

  const tell = (result: { success: boolean; msg?: string }) =>
    showToast(getSaveResultMessage(result), { type: result.success ? 'success' : 'alarm', duration: TOAST_MS });
  const save = useAction(saveDeviceSettings, {
    of: query.deviceId,
    // Receives the same four arguments as save.run below; only the texts count, so changing one of
    // them makes a different id.
    idOf: (_query, _serial, _held, texts) => JSON.stringify(texts),
    onDone: () => tell({ success: true }),
    onFailure: (_text, error) => tell({ success: false, msg: getFailureText(error, '') ?? '' }),
    failureText: 'device-v2.command.failed',
  });

  function execute() {
    // A field that is typed in keeps its problem to itself.
    Keyboard.dismiss();
    // Set before the check, so that a refused save also marks the fields at fault.
    setChecked(true);
    // The toast names only the first problem in the order of the leaves; find(Boolean) passes over
    // the empty messages of valid ones.
    const problem = leaves.map((leaf) => getFieldValidationMessage(leaf, values[leaf.key]!)).find(Boolean);
    if (problem) return showToast(problem, { type: 'warning', duration: TOAST_MS });
    // Keeps the texts of this render, so what goes out after the password dialog is what was
    // checked here.
    const send = () => save.run(query, sn, detail, values);
    // Only a system switch that differs from its stored text asks for the password. With a number
    // changed and the switch left alone, the save runs straight away.
    const isGuarded = leaves.some((leaf) => isSystemSwitch(leaf) && values[leaf.key] !== stored[leaf.key]);
    return void (isGuarded ? gate.requireControlPassword(send) : send());
  }

  // Covers both the password check and the save, so the button shows as busy throughout. If both
  // are true, the label speaks of the save.
  const isWaiting = save.isBusy || gate.checking;
  const label = save.isBusy ? 'executing' : gate.checking ? 'verifying' : 'execute';
  return (
    <KeyboardAvoidingView behavior="padding" style={{ flex: 1 }}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ padding: 16, gap: 12 }}>
        {!isOnline && leaves.length > 0 && (
          <View role="status" style={{ flexDirection: 'row', alignItems: 'center', gap: 8, padding: 4 }}>
            <Icon name="wifi-off" size={20} color={colors.quiet} />
            <Text kind="label" tone="secondary" flex={1}>
              {t('设备离线，无法控制', { ns: 'smartHome' })}
            </Text>
          </View>
        )}
        {leaves.length === 0 && (
          <Card>
            <Empty text={t('device-v2.settings.noConfig')} compact />
          </Card>
        )}
        {leaves.map((leaf) => {
          // Relies on getStoredTexts giving a text for each leaf that getSettingLeaves returns.
          const text = values[leaf.key]!;
          // The order matters: a numeric leaf gets the number field before it is asked whether it
          // is a system switch, and whatever is neither is offered as a choice.
          const Field = leaf.type === 'number' ? NumberField : isSystemSwitch(leaf) ? SystemSwitchField : ChoiceField;
          return (
            <Field
              key={leaf.key}
              field={leaf}
              text={text}
              onChange={(next) => change({ [leaf.key]: next })}
              problem={isChecked || text !== stored[leaf.key] ? describeProblem(leaf, text) : ''}
              isOnline={isOnline}
              valueWidth={valueWidth}
            />
          );
        })}
      </ScrollView>
      <View style={{ paddingHorizontal: 16, paddingTop: 12, paddingBottom: Math.max(bottom, 16) }}>
        <Button label={t(`device-v2.settings.${label}`)} busy={isWaiting} disabled={!isOnline || !isChanged} onPress={execute} />
      </View>
      {gate.controlPasswordDialog}
    </KeyboardAvoidingView>
  );
}

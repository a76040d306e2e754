/*
 * Shows a camera's name as a heading and, once the pencil is pressed, puts a text field with save
 * and cancel in its place. One piece of state, the edit, decides between the two: it holds the
 * typed name together with the id of the camera it was typed for. Saving goes through submit,
 * which stops at the first thing that is missing, and then through the rename action. A failed
 * save leaves the field and its text as they were.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { TextInput, View, type TextStyle } from 'react-native';
import { fontFamily } from '@/components/ui/fontFamily';
import { IconButton } from '@/components/ui/IconButton';
import { LengthCounter } from '@/components/ui/LengthCounter';
import { MAX_LETTER_SCALE } from '@/components/ui/letterScale';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import { colors } from '@/lib/colors';
import { renameCamera } from '@/queries/siteCameras';
import { ServiceRefusal } from '@/services/answers';
import { showAlert } from '@/stores/events';

/**
 * Shared by the field, the counter and the check in submit, so that all three agree. It is
 * measured with the string's length: 20 passes, 21 is refused.
 */
const LONGEST_NAME = 20;

/** Android would leave room for accents above and below, and the name would not stand in the middle. */
const getCameraNameInputStyle = (platform: string): TextStyle =>
  platform === 'android' ? { includeFontPadding: false, paddingVertical: 0, textAlignVertical: 'center' } : {};

type Props = {
  title: string;
  siteId: string;
  /** Null while nobody knows which camera it is: then it can't be renamed. */
  camera: { deviceId: string; deviceSerial: string } | null;
  accessToken: string;
};

/** The camera's name in the header, and the way to change it. */
export function CameraTitle({ title, siteId, camera, accessToken }: Props) {
  const { t } = useTranslation();
  const [edit, setEdit] = useState<{ deviceId: string; name: string } | null>(null);
  const say = (name: string) => t(`devices.cameraEdit.${name}`);

  // Spreading a null camera adds nothing, so the two defaults merely keep the object complete for
  // that case; submit turns such a call away before it gets here.
  const save = useAction((name: string) => renameCamera({ siteId, deviceId: '', deviceSerial: '', ...camera, accessToken }, name), {
    of: camera?.deviceId,
    failureText: 'common.operationFailed',
    // Closing the field brings back the title from the props, so the new name shows once the
    // parent passes it down.
    onDone() {
      setEdit(null);
      showAlert(t('common.saveSuccess'));
    },
    // A refusal that carries no message of its own gets the rename wording; every other failure
    // shows the text handed in by the action.
    onFailure: (text, reason) => showAlert(reason instanceof ServiceRefusal && !reason.message ? say('saveNameFailed') : text),
  });

  // The checks run from what the user can mend to what they can't, and one alert is shown at most.
  // The name is trimmed first, so "  Yard " is saved as "Yard" and blanks alone count as no name.
  // The length is checked again although the field has a limit, because editing starts from the
  // title as it is, however long.
  function submit(typed: string) {
    const name = typed.trim();
    if (!name) showAlert(say('enterName'));
    else if (name.length > LONGEST_NAME) showAlert(t('validation.nameMaxLength', { max: LONGEST_NAME }));
    else if (!camera?.deviceId || !camera.deviceSerial || !siteId) showAlert(say('missingInfo'));
    else if (!accessToken.trim()) showAlert(say('tokenFailed'));
    else void save.run(name);
  }

  // Another camera ends the editing, also for whoever comes back to this one.
  if (edit && camera && edit.deviceId !== camera.deviceId) setEdit(null);
  // While the camera is null the heading is shown but the edit is kept, so the same camera coming
  // back finds the field open with the typed text.
  if (!camera || !edit) {
    return (
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10, maxWidth: '100%' }}>
        <Text role="heading" aria-level={1} kind="title" numberOfLines={1} flexShrink={1}>
          {title}
        </Text>
        {camera && (
          <IconButton icon="pencil" size={18} label={t('devices.cameraPlayer.rename')} onPress={() => setEdit({ deviceId: camera.deviceId, name: title })} />
        )}
      </View>
    );
  }
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10, width: '100%' }}>
      <View
        style={{
          flex: 1,
          flexDirection: 'row',
          alignItems: 'center',
          gap: 6,
          height: 40,
          paddingLeft: 10,
          borderRadius: 10,
          borderWidth: 1,
          borderColor: colors.line,
        }}
      >
        <TextInput
          maxFontSizeMultiplier={MAX_LETTER_SCALE}
          autoFocus
          aria-label={say('nameLabel')}
          value={edit.name}
          maxLength={LONGEST_NAME}
          editable={!save.isBusy}
          autoCorrect={false}
          autoCapitalize="none"
          onChangeText={(name) => setEdit({ ...edit, name })}
          onSubmitEditing={() => submit(edit.name)}
          style={[
            { flex: 1, minWidth: 0, color: colors.text, fontFamily: fontFamily.regular, fontSize: 14, outlineWidth: 0, outlineStyle: 'solid' },
            getCameraNameInputStyle('android'),
          ]}
        />
        <LengthCounter text={edit.name} max={LONGEST_NAME} />
      </View>
      <IconButton icon="check" label={t('common.save')} disabled={save.isBusy} onPress={() => submit(edit.name)} />
      <IconButton icon="close" label={t('common.cancel')} disabled={save.isBusy} onPress={() => setEdit(null)} />
    </View>
  );
}

/*
 * Fills the screen with one camera's player, described entirely by the route's parameters, and
 * lays a button for going back over its lower right corner. The screen is turned to landscape
 * while the page is mounted and back to portrait when it goes.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CameraPlayer } from '@/components/cameras/CameraPlayer';
import { Icon } from '@/components/ui/Icon';
import { Touchable } from '@/components/ui/Touchable';
import { useBackOnce } from '@/hooks/navigation';
import { firstParam } from '@/lib/routeParams';
import { enterLandscape, exitPortrait } from '@/platform/orientation';

/** One camera over the whole screen. Links from outside bring neither token nor code. */
export function FullscreenPlayerPage() {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const goBack = useBackOnce();
  // The type promises single strings, but a parameter repeated in a link arrives as an array,
  // which is why each one passes through firstParam. A missing camera number becomes 1, while "3"
  // becomes 3.
  const { token, deviceSerial, validateCode, cameraNo } = useLocalSearchParams<Record<string, string>>();
  // The empty list ties the turning to mounting and unmounting, so new parameters don't turn the
  // screen again. Neither promise is awaited: the player is drawn without waiting for the
  // rotation.
  useEffect(() => {
    void enterLandscape();
    return () => void exitPortrait();
  }, []);
  return (
    <View style={{ flex: 1, backgroundColor: '#000' }}>
      <CameraPlayer
        fullscreen
        token={firstParam(token)}
        deviceSerial={firstParam(deviceSerial)}
        validateCode={firstParam(validateCode)}
        cameraNo={Number(firstParam(cameraNo) || 1)}
      />
      <View style={{ position: 'absolute', right: insets.right + 12, bottom: insets.bottom + 12 }}>
        <Touchable
          label={t('devices.cameraPlayer.exitFullscreen')}
          onPress={goBack}
          style={{ alignItems: 'center', borderRadius: 10, backgroundColor: 'rgba(0,0,0,0.5)' }}
        >
          <Icon name="fullscreen-exit" />
        </Touchable>
      </View>
    </View>
  );
}

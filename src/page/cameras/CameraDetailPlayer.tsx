import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CameraLoadingCover } from './CameraLoadingCover';
import { CameraPlayer, canShowCamera, type CameraPlayerProps } from '@/components/cameras/CameraPlayer';

/** The player, behind the camera's last still until the live picture is there. */
export function CameraDetailPlayer({ coverUri, ...props }: CameraPlayerProps & { coverUri?: string }) {
  const [isCoverShown, setCoverShown] = useState(true);
  const isCovered = isCoverShown && props.mode !== 'playback' && canShowCamera(props);
  return (
    <View style={[StyleSheet.absoluteFill, { overflow: 'hidden' }]}>
      <CameraPlayer
        {...props}
        style={[props.style, isCovered && { opacity: 0 }]}
        onLoadingChange={(isLoading) => {
          if (isLoading) setCoverShown(true);
          props.onLoadingChange?.(isLoading);
        }}
        onFirstFrame={() => {
          setCoverShown(false);
          props.onFirstFrame?.();
        }}
        onError={(error) => {
          setCoverShown(false);
          props.onError?.(error);
        }}
      />
      {isCovered && <CameraLoadingCover uri={coverUri} />}
    </View>
  );
}

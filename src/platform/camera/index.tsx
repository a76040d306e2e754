import { useImperativeHandle, useRef, type Component } from 'react';
import { findNodeHandle, NativeModules, requireNativeComponent, StyleSheet, UIManager, type NativeSyntheticEvent, type ViewProps } from 'react-native';
import type { CameraModule, PlayerRecord, PlayerView, PlayerViewProps } from './types';

export type * from './types';

const VIEW = 'RNEZPlayerView';

/** The camera maker's native module; null in a build that was made without it. */
export const getEZOpenSDKModule = (): CameraModule | null => NativeModules.EZOpenSDKModule ?? null;

type NativeRecord = (event: NativeSyntheticEvent<PlayerRecord>) => void;
type NativeProps = ViewProps &
  Omit<PlayerViewProps, 'ref' | 'onVideoSize' | 'onError' | 'onMessage'> &
  Record<'onPlayerVideoSize' | 'onPlayerError' | 'onPlayerMessage', NativeRecord>;

/** A native view can be registered once only. */
let view: PlayerView | null = null;

/** The camera maker's view for live pictures and recordings; null in a build that was made without it. */
export function findPlayerView(): PlayerView | null {
  if (!UIManager.hasViewManagerConfig(VIEW)) view = null;
  else {
    try {
      view ??= createPlayerView();
    } catch {
      // The page says that there is no video.
    }
  }
  return view;
}

function createPlayerView(): PlayerView {
  const NativeView = requireNativeComponent<NativeProps>(VIEW);
  return function CameraMakersView({ ref, onVideoSize, onError, onMessage, ...props }: PlayerViewProps) {
    const native = useRef<Component<NativeProps>>(null);
    useImperativeHandle(
      ref,
      () => ({
        run(command, ...given) {
          const handle = findNodeHandle(native.current);
          const id = UIManager.getViewManagerConfig(VIEW)?.Commands?.[command];
          if (handle !== null && id !== undefined) UIManager.dispatchViewManagerCommand(handle, id, given);
        },
        getOSDTime: async () => {
          const handle = findNodeHandle(native.current);
          return handle === null ? 0 : NativeModules[VIEW]?.getOSDTime?.(handle);
        },
      }),
      [],
    );
    return (
      <NativeView
        {...props}
        ref={native as never}
        style={StyleSheet.absoluteFill}
        onPlayerVideoSize={({ nativeEvent }) => onVideoSize(nativeEvent)}
        onPlayerError={({ nativeEvent }) => onError(nativeEvent)}
        onPlayerMessage={({ nativeEvent }) => onMessage(nativeEvent)}
      />
    );
  };
}

import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import type { CameraListItem } from '@/queries/cameras';

type Exit = { camera: CameraListItem; token: string; refresh: (camera: CameraListItem, token: string) => Promise<unknown> };

/** Takes a new still of the camera as its page is left, once for each visit. */
export function useCameraCoverOnExit(exit: Exit | null) {
  const navigation = useNavigation();
  const latest = useRef(exit);
  useLayoutEffect(() => {
    latest.current = exit;
  });
  const isDone = useRef(false);
  const leave = useCallback(() => {
    const { current } = latest;
    if (isDone.current || !current) return;
    isDone.current = true;
    current.refresh(current.camera, current.token).catch(() => {});
  }, []);
  useFocusEffect(
    useCallback(() => {
      isDone.current = false;
      return leave;
    }, [leave]),
  );
  useEffect(() => navigation.addListener('beforeRemove', leave), [navigation, leave]);
}

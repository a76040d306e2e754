import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { findCode } from '../qr/findCode';
import type { CameraAccess, CodeCameraProps } from './types';

export type * from './types';

const PAUSE_MS = 120;
const constraints: MediaStreamConstraints = { video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } } };

const stop = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop());

async function readState(): Promise<CameraAccess['state']> {
  // Browsers offer cameras to secure pages only.
  const devices = await navigator.mediaDevices?.enumerateDevices();
  if (!devices?.some(({ kind }) => kind === 'videoinput')) return 'absent';
  const permission = await navigator.permissions.query({ name: 'camera' as PermissionName }).catch(() => null);
  return permission?.state === 'granted' ? 'granted' : permission?.state === 'denied' ? 'refused' : 'askable';
}

export function useCameraAccess(): CameraAccess {
  const [state, setState] = useState<CameraAccess['state']>('unknown');
  useEffect(() => {
    let isMounted = true;
    readState().then(
      (found) => isMounted && setState(found),
      () => isMounted && setState('absent'),
    );
    return () => {
      isMounted = false;
    };
  }, []);
  const ask = useCallback(async () => {
    const answer = await navigator.mediaDevices.getUserMedia(constraints).then(
      (stream) => {
        stop(stream);
        return 'granted' as const;
      },
      (error: unknown) => (error instanceof DOMException && error.name === 'NotAllowedError' ? 'refused' : 'absent'),
    );
    setState(answer);
    return answer;
  }, []);
  return { state, ask };
}

/** The camera's picture, read for QR codes. */
export function CodeCamera({ isActive, isTorchOn, onCode, onReady, onFailure, style }: CodeCameraProps) {
  const video = useRef<HTMLVideoElement>(null);
  const [stream, setStream] = useState<MediaStream | null>(null);
  const latest = useRef({ onCode, onReady, onFailure });
  useLayoutEffect(() => {
    latest.current = { onCode, onReady, onFailure };
  });

  useEffect(() => {
    if (!isActive) return undefined;
    let opened: MediaStream | undefined;
    let isOver = false;
    const open = async () => {
      opened = await navigator.mediaDevices.getUserMedia(constraints);
      if (isOver) {
        stop(opened);
        return;
      }
      setStream(opened);
      const abilities = opened.getVideoTracks()[0]?.getCapabilities?.() as { torch?: boolean } | undefined;
      latest.current.onReady({ hasTorch: Boolean(abilities?.torch) });
    };
    open().catch(() => !isOver && latest.current.onFailure());
    return () => {
      isOver = true;
      if (opened) stop(opened);
      setStream(null);
    };
  }, [isActive]);

  useEffect(() => {
    const picture = video.current;
    if (!stream || !picture || !isActive) return undefined;
    let isOver = false;
    let timer: ReturnType<typeof setTimeout>;
    const search = async () => {
      const text = picture.videoWidth > 0 ? await findCode(picture, picture.videoWidth, picture.videoHeight).catch(() => null) : null;
      if (isOver) return;
      if (text) latest.current.onCode(text);
      timer = setTimeout(() => void search(), PAUSE_MS);
    };
    picture.srcObject = stream;
    picture.play().catch(() => {});
    void search();
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [stream, isActive]);

  useEffect(() => {
    const torch = { advanced: [{ torch: isTorchOn } as MediaTrackConstraintSet] };
    stream
      ?.getVideoTracks()[0]
      ?.applyConstraints(torch)
      .catch(() => {});
  }, [stream, isTorchOn]);

  return (
    <View style={style}>
      <video ref={video} muted playsInline style={{ width: '100%', height: '100%', objectFit: 'cover' }} />
    </View>
  );
}

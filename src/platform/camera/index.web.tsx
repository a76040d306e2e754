import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { formatYmdHmsFromTs } from '@/lib/siteTime';
import { getAddressSetting } from '@/lib/settings';
import { openLine, type Line } from '../neighbourhood/line';
import type { CameraModule, PlayerRecord, PlayerView, PlayerViewProps } from './types';

export type * from './types';

// The maker's module runs on phones only. Here the stand-in service plays the maker's cloud and its cameras.

const toAddress = (path: string) => getAddressSetting('EXPO_PUBLIC_AREA_OC') + path;

let lastAsked: Promise<unknown> = Promise.resolve();

/** One question at a time: a browser holds few lines, and a page full of pictures would wait for itself. */
function ask<Answer>(action: string, input: object): Promise<Answer> {
  const answer = lastAsked.then(async () => {
    const line = await openLine();
    return line.ask<Answer>(`camera.${action}`, input).finally(line.close);
  });
  lastAsked = answer.catch(() => {});
  return answer;
}

let accessToken = '';

const cameraModule: CameraModule = {
  initialize: (appKey) => ask('initialize', { appKey }),
  setAccessToken: (token) => void (accessToken = token),
  captureCamera: async (serial, channel, token) => toAddress(await ask('capture', { serial, channel, token })),
  decryptAlarmImage: (address, code) => ask('decrypt', { file: new URL(address).searchParams.get('id'), code }),
  searchRecordFiles: async (serial, channel, source, start, end) => {
    const clips = await ask<{ coverPic?: string }[]>('search', { serial, channel, source, start, end });
    return clips.map((clip) => ({ ...clip, coverPic: clip.coverPic && toAddress(clip.coverPic) }));
  },
  downloadRecordFile: async (serial, channel, source, start, end, code) => {
    const file = await fetch(toAddress(await ask<string>('download', { serial, channel, source, start, end, code })));
    return URL.createObjectURL(await file.blob());
  },
  controlPTZ: (serial, channel, direction, action) => ask('turn', { serial, channel, direction, isStart: action === 'start' }),
  PTZCommand: { Up: 'up', Down: 'down', Left: 'left', Right: 'right' },
  PTZAction: { Start: 'start', Stop: 'stop' },
};

export const getEZOpenSDKModule = (): CameraModule | null => cameraModule;

export const findPlayerView = (): PlayerView | null => SamplePlayer;

type Picture = { requestId: number; still: string; clip: string; width: number; height: number };
type Frame = { time: number; isRunning: boolean; pan: number; tilt: number };

/** How much larger than the frame the scene is: the camera can look around in it. */
const ZOOM = 1.35;

function SamplePlayer({ ref, ...props }: PlayerViewProps) {
  const [picture, setPicture] = useState<{ still: string; clip: string } | null>(null);
  const [frame, setFrame] = useState<Frame | null>(null);
  const video = useRef<HTMLVideoElement>(null);
  const line = useRef<Promise<Line>>(null);
  const isPlaying = useRef(false);
  const time = useRef(0);
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });

  const [control] = useState(() => {
    const connect = async () => {
      const opened = await openLine();
      opened.on<PlayerRecord>('camera.message', (message) => latest.current.onMessage(message));
      opened.on<Picture>('camera.picture', async ({ requestId, still, clip, width, height }) => {
        // From memory, as the service sends whole files only and a loop jumps back.
        const file = await fetch(toAddress(clip)).then(
          (answer) => answer.blob(),
          () => null,
        );
        if (!isPlaying.current) return;
        setPicture({ still: toAddress(still), clip: file ? URL.createObjectURL(new Blob([file], { type: 'video/mp4' })) : '' });
        latest.current.onVideoSize({ width, height });
        latest.current.onMessage({ message: 'firstFrame', requestId });
      });
      opened.on<Frame>('camera.frame', (next) => {
        time.current = next.time;
        if (isPlaying.current) setFrame(next);
      });
      return opened;
    };
    const send = (action: string, input: object = {}) => {
      line.current ??= connect();
      line.current.then((opened) => opened.ask(`camera.${action}`, input)).catch((error: Error) => latest.current.onError({ message: error.message }));
    };
    return {
      play(requestId: number) {
        const { deviceSerial, cameraNo, validateCode, mode, playbackSource, playbackStartTime, playbackEndTime } = latest.current;
        isPlaying.current = true;
        send('play', {
          serial: deviceSerial,
          channel: cameraNo,
          code: validateCode,
          token: accessToken,
          requestId,
          mode,
          source: playbackSource,
          start: playbackStartTime,
          end: playbackEndTime,
        });
      },
      stop() {
        if (!isPlaying.current) return;
        isPlaying.current = false;
        setPicture(null);
        send('stop');
      },
      send,
      close: () => void line.current?.then((opened) => opened.close()).catch(() => {}),
    };
  });

  useImperativeHandle(
    ref,
    () => ({
      run(command, given = 0) {
        if (command === 'start' || command === 'startPlayback') control.play(given);
        else if (command === 'stop' || command === 'stopPlayback') control.stop();
        else if (command === 'pausePlayback') control.send('pause');
        else if (command === 'resumePlayback') control.send('resume');
        else if (command === 'seekPlayback') control.send('seek', { time: given });
        else if (video.current) video.current.muted = command === 'closeSound';
      },
      getOSDTime: async () => time.current,
    }),
    [control],
  );

  const { autoPlay } = props;
  useEffect(() => {
    if (autoPlay && !isPlaying.current) control.play(latest.current.playRequestId);
  }, [autoPlay, control]);
  useEffect(() => control.close, [control]);
  useEffect(() => {
    const address = picture?.clip;
    return () => {
      if (address) URL.revokeObjectURL(address);
    };
  }, [picture]);

  const isRunning = frame?.isRunning !== false;
  useEffect(() => {
    if (isRunning) void video.current?.play().catch(() => {});
    else video.current?.pause();
  }, [isRunning, picture]);

  if (!picture) return null;
  const reach = (ZOOM - 1) * 50;
  return (
    <div aria-hidden style={{ position: 'absolute', inset: 0, display: 'flex', containerType: 'size', pointerEvents: 'none' }}>
      <div style={{ position: 'relative', width: 'min(100cqw, 177.78cqh)', aspectRatio: '16 / 9', margin: 'auto', overflow: 'hidden' }}>
        <video
          ref={video}
          loop
          muted={props.muted}
          playsInline
          poster={picture.still}
          src={picture.clip || undefined}
          style={{
            width: '100%',
            height: '100%',
            objectFit: 'cover',
            transform: `translate(${-(frame?.pan ?? 0) * reach}%, ${(frame?.tilt ?? 0) * reach}%) scale(${ZOOM})`,
            transition: 'transform 250ms linear',
          }}
        />
        {frame && (
          <span style={{ position: 'absolute', left: '3%', top: '4%', color: '#fff', font: '600 12px monospace', textShadow: '0 0 3px #000' }}>
            {formatYmdHmsFromTs(frame.time)}
          </span>
        )}
      </div>
    </div>
  );
}

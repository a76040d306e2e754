import type { ComponentType, Ref } from 'react';

export type RecordSource = 'cloud' | 'device';

/** What the camera maker's module offers. An older build of it may lack any of these, and any call may fail. */
export type CameraModule = {
  /** May be called again while it runs. */
  initialize?: (appKey: string, apiUrl: string, authUrl: string) => Promise<unknown>;
  setAccessToken?: (token: string) => unknown;
  /** The address of a fresh picture. */
  captureCamera?: (serial: string, channel: number, token: string) => Promise<string>;
  /** An address that shows the picture; it may be a "data:" one. */
  decryptAlarmImage?: (address: string, verifyCode: string, reserved: string) => Promise<string>;
  searchRecordFiles?: (serial: string, channel: number, source: RecordSource, start: number, end: number) => Promise<unknown>;
  /** The path of the saved clip on this phone. */
  downloadRecordFile?: (serial: string, channel: number, source: RecordSource, start: number, end: number, verifyCode: string) => Promise<string | null>;
  controlPTZ?: (serial: string, channel: number, command: unknown, action: unknown, speed: 0 | 1 | 2) => Promise<unknown>;
  PTZCommand?: Record<'Up' | 'Down' | 'Left' | 'Right', unknown>;
  PTZAction?: Record<'Start' | 'Stop', unknown>;
};

/** What the view reports, with the maker's own codes; `requestId` names the play request that it belongs to. */
export type PlayerRecord = Record<string, unknown>;

export type PlayerCommand =
  'start' | 'stop' | 'startPlayback' | 'stopPlayback' | 'pausePlayback' | 'resumePlayback' | 'seekPlayback' | 'openSound' | 'closeSound';

export type PlayerViewHandle = {
  run: (command: PlayerCommand, ...given: number[]) => void;
  /** The time that stands in the picture, in milliseconds, as a number or as text. */
  getOSDTime: () => Promise<unknown>;
};

export type PlayerViewProps = {
  ref?: Ref<PlayerViewHandle>;
  deviceSerial: string;
  cameraNo: number;
  validateCode: string;
  playRequestId: number;
  /** Opens the stream by itself. */
  autoPlay: boolean;
  muted: boolean;
  mode: 'live' | 'playback';
  playbackSource: RecordSource;
  playbackStartTime?: number;
  playbackEndTime?: number;
  onVideoSize: (size: PlayerRecord) => void;
  onError: (error: PlayerRecord) => void;
  onMessage: (message: PlayerRecord) => void;
};

/** The maker's view, filling its parent. */
export type PlayerView = ComponentType<PlayerViewProps>;

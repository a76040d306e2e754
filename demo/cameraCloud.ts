/*
 * Plays a camera maker's cloud and the cameras behind it, all in memory. createCameraCloud stores
 * the sample pictures in world.files and returns the actions that a phone calls, together with
 * controls for the rest of the program. A token from issueToken opens a stream. Its timers then
 * send a start message, the picture's address and a frame at each interval, until the visitor
 * stops or leaves or a frame meets a failure. State lies in the closure: heads, codes and
 * behaviours by serial, and at most one stream for each visitor.
 */
import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import type { Fields } from './call';
import type { Device } from './deviceRecord';
import { getDevices } from './devices';
import { Trouble, type Actions, type Visitor } from './neighbourhood/bridge';
import { noise } from './random';
import type { World } from './world';

/** What a new camera has on its label. */
export const FIRST_CODE = 'SAMPLE';
/**
 * Both the pause between frames and the step by which a recording moves on, so playback keeps the
 * speed of the clock.
 */
const FRAME_MS = 250;
const HOUR = 3_600_000;

/** The maker's codes for what can go wrong. */
export const failures = { tokenInvalid: 110002, wrongCode: 400036, offline: 380121, interrupted: 380343, busy: 380045 } as const;

type Source = 'cloud' | 'device';

/** What journeys change about a camera; what isn't named goes back to normal. */
export type CameraBehaviour = {
  /** Somebody changed the code at the camera itself: the service's own no longer opens it. */
  code?: string;
  /** Every stream ends with this code. */
  failure?: number;
  /** Answers late, so that one can see what shows meanwhile. */
  firstFrameMs?: number;
};

/** One view that plays. Times are those that stand in the picture. */
type Stream = { camera: Device; token: string; requestId: unknown; time: number; end: number; isRunning: boolean; timers: Set<NodeJS.Timeout> };

/**
 * Pan and tilt stay between -1 and 1. The speeds are -1, 0 or 1 and count for 0.12 a frame, so a
 * head gets from the middle to the edge in nine frames.
 */
type Head = { pan: number; tilt: number; panSpeed: number; tiltSpeed: number };

const sceneOf = ({ id }: Device) => (id.endsWith('camera-1') ? 'garden' : 'garage');
const fileAddress = (id: string) => `/file-service/file/view?id=${id}`;

/** The recordings of a camera: short ones of every movement in the cloud, long ones on its memory card. */
function listClips(serial: string, source: Source, from: number, to: number) {
  // Nothing is stored: each hour's clips come from noise over a text of serial, source, hour and
  // part, so a repeated search asks for the same values.
  const clips = [];
  const now = Date.now();
  for (let hour = Math.floor(from / HOUR) * HOUR; hour < Math.min(to, now); hour += HOUR) {
    const luck = (part: string) => noise(`${serial} ${source} ${hour} ${part}`);
    // For the cloud, a noise value of 0.5 gives floor(2.2 - 1) = 1 clip, while 0.1 gives -1, with
    // which the loop below adds none.
    const count = source === 'device' ? 1 : Math.floor(luck('count') * 4.4 - 1);
    for (let index = 0; index < count; index++) {
      // The hour is cut into equal parts and a cloud clip starts within the first 80% of its own.
      // With three clips, index 1 and noise 0.5 it starts at minute (1 + 0.4) * 20 = 28.
      const start = source === 'device' ? hour : hour + Math.floor(((index + luck(`start ${index}`) * 0.8) * HOUR) / count);
      const end = source === 'device' ? hour + HOUR - 1000 : start + Math.round(12 + luck(`length ${index}`) * 110) * 1000;
      // Only the start has to lie in the asked range, so a clip may end after it. A recording that
      // hasn't ended yet is left out, such as the memory card's current hour.
      if (start >= from && start <= to && end < now) clips.push({ start, end });
    }
  }
  return clips;
}

/** The camera maker's cloud and the cameras behind it, as the maker's module on a phone meets them. */
export function createCameraCloud(world: World) {
  // Files are read while the cloud is created, so a missing picture fails there and not at the
  // first play. The ids must match those that fileAddress gets below.
  for (const scene of ['garden', 'garage']) {
    for (const [ending, type] of [
      ['jpg', 'image/jpeg'],
      ['mp4', 'video/mp4'],
    ] as const) {
      const name = `${scene}.${ending}`;
      world.files.set(`camera-${name}`, { name, type, bytes: readFileSync(new URL(`./pictures/${name}`, import.meta.url)) });
    }
  }
  const picture = world.files.get('camera-garden.jpg')!;
  world.files.set('visitor-clear', picture);
  // Each byte is changed by XOR, 0xff to 0xa5 for example, so this copy doesn't open as a picture.
  // camera.decrypt doesn't reverse it but looks up the same id with "-clear" added, so the two ids
  // belong together.
  world.files.set('visitor', { ...picture, bytes: picture.bytes.map((byte) => byte ^ 0x5a) as Buffer });
  const appKey = 'sample-camera-key';
  const tokens = new Set<string>();
  const behaviours = new Map<string, CameraBehaviour>();
  const codes = new Map<string, string>();
  const heads = new Map<string, Head>();
  const streams = new Map<Visitor, Stream>();

  // A code set through behave wins over one from setCode; without either the label's code counts.
  const getCode = (serial: string) => behaviours.get(serial)?.code ?? codes.get(serial) ?? FIRST_CODE;
  // A new head is stored at once, so that camera.turn and the frames work on the same object.
  const getHead = (serial: string) => {
    const head = heads.get(serial) ?? { pan: 0, tilt: 0, panSpeed: 0, tiltSpeed: 0 };
    heads.set(serial, head);
    return head;
  };
  const findCamera = (serial: unknown) =>
    world.sites.flatMap((site) => getDevices(site)).find((device) => device.typeId === 'yscamera' && device.serial === serial);

  /** Why a camera gives no picture now; null when it does. */
  function findFailure(camera: Device | undefined, token: string, code: string): number | null {
    // The order decides what is reported: an ended token hides a wrong code. An unknown camera
    // counts as offline, and a failure set through behave comes last.
    if (!tokens.has(token)) return failures.tokenInvalid;
    if (!camera?.isOnline) return failures.offline;
    if (code !== getCode(camera.serial)) return failures.wrongCode;
    return behaviours.get(camera.serial)?.failure ?? null;
  }

  const tell = (visitor: Visitor, { requestId }: Pick<Stream, 'requestId'>, record: object) => visitor.say('camera.message', { requestId, ...record });
  const fail = (visitor: Visitor, stream: Pick<Stream, 'requestId'>, code: number) => tell(visitor, stream, { code: 103, arg1: code });

  function stop(visitor: Visitor) {
    // The set holds timeouts and intervals alike; clearInterval ends both in Node. The result
    // tells whether there was a stream.
    streams.get(visitor)?.timers.forEach(clearInterval);
    return streams.delete(visitor);
  }

  function turnHead(head: Head) {
    const within = (value: number) => Math.max(-1, Math.min(1, value));
    head.pan = within(head.pan + head.panSpeed * 0.12);
    head.tilt = within(head.tilt + head.tiltSpeed * 0.12);
  }

  function play(visitor: Visitor, input: Fields) {
    // Ends the visitor's older stream first, so that two never send frames side by side. If there
    // was one, its leave handler is still registered and serves the new stream too.
    if (!stop(visitor)) visitor.onLeave(() => stop(visitor));
    const camera = findCamera(input.serial);
    const { token, requestId } = input;
    const [start, end] = [Number(input.start) || 0, Number(input.end) || Infinity];
    const isLive = input.mode !== 'playback';
    // The camera may be missing here despite the assertion. findFailure then returns a code, so
    // the branch that needs the camera isn't reached.
    const stream: Stream = {
      camera: camera!,
      token: String(token),
      requestId,
      time: isLive ? Date.now() : start,
      end: isLive ? Infinity : end,
      isRunning: true,
      timers: new Set(),
    };
    const failure = findFailure(camera, String(token), String(input.code));
    const later = (milliseconds: number, work: () => void) => stream.timers.add(setTimeout(work, milliseconds));
    streams.set(visitor, stream);
    later(40, () => tell(visitor, stream, { message: isLive ? 'start' : 'startPlayback' }));
    // The failure was settled when play was called; only its message waits, so that it follows the
    // start message sent after 40 ms.
    later(failure ? 200 : (behaviours.get(String(input.serial))?.firstFrameMs ?? 350), () => {
      if (failure) {
        stop(visitor);
        fail(visitor, stream, failure);
        return;
      }
      const scene = sceneOf(stream.camera);
      visitor.say('camera.picture', {
        requestId,
        still: fileAddress(`camera-${scene}.jpg`),
        clip: fileAddress(`camera-${scene}.mp4`),
        width: 640,
        height: 360,
      });
      // The interval joins the timers before the first frame goes out, because that frame may fail
      // and stop must then find the interval to clear it.
      stream.timers.add(setInterval(() => sendFrame(visitor, stream), FRAME_MS));
      sendFrame(visitor, stream);
    });
  }

  function sendFrame(visitor: Visitor, stream: Stream) {
    // The camera's present code is passed in, so a changed code doesn't end a stream that already
    // plays. An ended token, a camera gone offline or a failure set meanwhile does.
    const failure = findFailure(stream.camera, stream.token, getCode(stream.camera.serial));
    if (failure) {
      stop(visitor);
      fail(visitor, stream, failure === failures.offline ? failures.interrupted : failure);
      return;
    }
    if (stream.isRunning) stream.time = stream.end === Infinity ? Date.now() : stream.time + FRAME_MS;
    // Clearing isRunning makes the message go out once. The frames go on with the time standing
    // still, so the head can still turn.
    if (stream.isRunning && stream.time >= stream.end) {
      stream.isRunning = false;
      tell(visitor, stream, { code: 201 });
    }
    const head = getHead(stream.camera.serial);
    turnHead(head);
    visitor.say('camera.frame', { time: stream.time, isRunning: stream.isRunning, pan: head.pan, tilt: head.tilt });
  }

  /** What happens to the stream that the visitor watches; nothing without one. */
  const change = (work: (stream: Stream, input: Fields) => void) => (input: Fields, visitor: Visitor) => {
    const stream = streams.get(visitor);
    if (stream) work(stream, input);
  };

  function requireCamera(input: Fields) {
    // Actions that answer directly throw their failure; camera.play reports it later as a message
    // instead.
    const camera = findCamera(input.serial);
    if (!camera?.isOnline) throw new Trouble(String(failures.offline), 'The requested device is offline');
    return camera;
  }

  /** Whether the phone lets the app save to its album. */
  let isAlbumOpen = true;

  const actions: Actions = {
    'phone.album': () => isAlbumOpen,
    'camera.initialize': (input) => {
      if (input.appKey !== appKey) throw new Trouble('110005', 'appKey is invalid');
      return true;
    },
    'camera.play': (input, visitor) => play(visitor, input),
    'camera.stop': (_input, visitor) => {
      // Read before stop, which removes the stream, because the message needs its requestId.
      const stream = streams.get(visitor);
      if (stop(visitor) && stream) tell(visitor, stream, { message: 'stop' });
    },
    'camera.pause': change((stream) => (stream.isRunning = false)),
    'camera.resume': change((stream) => (stream.isRunning = true)),
    'camera.seek': change((stream, { time }) => (stream.time = Number(time))),
    'camera.turn': (input) => {
      // Only sets the speeds; the head moves as frames are sent. It keeps turning until a call
      // without isStart, and an unknown direction halts it.
      const head = getHead(requireCamera(input).serial);
      const [pan, tilt] = ({ left: [-1, 0], right: [1, 0], up: [0, 1], down: [0, -1] } as Record<string, [number, number]>)[String(input.direction)] ?? [0, 0];
      head.panSpeed = input.isStart ? pan : 0;
      head.tiltSpeed = input.isStart ? tilt : 0;
    },
    'camera.capture': (input) => {
      const camera = requireCamera(input);
      if (!tokens.has(String(input.token))) throw new Trouble(String(failures.tokenInvalid), 'AccessToken is invalid or expired');
      return fileAddress(`camera-${sceneOf(camera)}.jpg`);
    },
    'camera.search': (input) => {
      const camera = requireCamera(input);
      const source = input.source === 'device' ? 'device' : 'cloud';
      return listClips(camera.serial, source, Number(input.start), Number(input.end)).map(({ start, end }) => ({
        startTimeMs: start,
        endTimeMs: end,
        source,
        coverPic: source === 'cloud' ? fileAddress(`camera-${sceneOf(camera)}.jpg`) : undefined,
        fileId: `${camera.serial}-${start}`,
      }));
    },
    'camera.download': (input) => {
      const camera = requireCamera(input);
      if (input.code !== getCode(camera.serial)) throw new Trouble(String(failures.wrongCode), 'Playback verification code error');
      return fileAddress(`camera-${sceneOf(camera)}.mp4`);
    },
    'camera.decrypt': ({ file, code }) => {
      // An unknown file fails just like a wrong code. Only the label's code opens pictures,
      // whatever setCode has stored for a camera.
      const clear = world.files.get(`${String(file)}-clear`);
      if (!clear || code !== FIRST_CODE) throw new Trouble(String(failures.wrongCode), 'The picture can not be decrypted');
      return `data:${clear.type};base64,${clear.bytes.toString('base64')}`;
    },
  };

  return {
    actions,
    appKey,
    issueToken() {
      const token = `camera-${randomUUID()}`;
      tokens.add(token);
      return token;
    },
    /** Every token ends, also those of streams that play. */
    expireTokens: () => tokens.clear(),
    getCode,
    /** A new camera's own code, as its owner has typed it. */
    setCode: (serial: string, code: string) => void codes.set(serial, code),
    behave: (serial: string, behaviour: CameraBehaviour) => void behaviours.set(serial, behaviour),
    setAlbum: (isOpen: boolean) => void (isAlbumOpen = isOpen),
    /** Where the camera looks, and how fast it turns. */
    getHead,
    /** The cameras whose streams somebody watches. */
    listWatched: () => [...streams.values()].map(({ camera }) => camera?.serial),
  };
}

export type CameraCloud = ReturnType<typeof createCameraCloud>;

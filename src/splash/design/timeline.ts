/*
 * Holds the splash animation as data: named tracks of keyframes over four seconds of design time,
 * in the units of a 720 by 970 frame. A caller gives at() a name and a time, and track() looks up
 * the two neighbouring keyframes and eases between them. Nothing here keeps state, so times can be
 * asked for in any order.
 */
import { track, type Keyframe } from './track';

/** Seconds of design time. */
export const duration = 4;

/** The frame that the design is drawn in; its units are the design's. */
export const design = { width: 720, height: 970 };

/**
 * Keyframes must stand in rising order of time, because track() stops at the first one not yet
 * passed. ballR at 0.275 s is halfway from 8 to 64; quadOut makes that 0.75, hence 50.
 */
const tracks = {
  ballR: [
    [0.15, 0],
    [0.21, 8, 'quadOut'],
    [0.34, 64, 'quadOut'],
    [0.68, 152, 'quadOut'],
    [1.02, 192, 'cubicOut'],
    [1.55, 228, 'cubicOut'],
  ],
  ballY: [
    [0.15, 466],
    [0.68, 443, 'quadOut'],
    [1.1, 436, 'cubicOut'],
    [1.7, 434],
  ],
  ballGrow: [
    [0, 1],
    [3, 1],
    [3.52, 0.74, 'cubicIn'],
  ],
  ballFade: [
    [0, 1],
    [3.04, 1],
    [3.5, 0, 'quadIn'],
  ],
  spark: [
    [0.13, 0],
    [0.24, 1, 'quadOut'],
    [0.8, 1],
    [1.32, 0, 'sineInOut'],
  ],
  swirl: [
    [0.3, -0.62],
    [3.5, 0.3, 'sineInOut'],
  ],
  ribbonIn: [
    [0.5, 0],
    [1, 0.55, 'sineInOut'],
    [1.8, 1, 'sineInOut'],
  ],
  shieldAngle: [
    [1.72, -1.545],
    [1.82, -1.5],
    [2.36, 0, 'cubicOut'],
  ],
  shieldScale: [
    [1.72, 0.94],
    [2.12, 1.05, 'cubicOut'],
    [3.05, 1, 'sineInOut'],
  ],
  shieldAlpha: [
    [1.72, 0],
    [1.81, 1, 'quadOut'],
  ],
  textIn: [
    [2.3, 0],
    [2.47, 0.4, 'sineInOut'],
    [3, 1, 'sineInOut'],
  ],
  textScale: [
    [2.3, 1.09],
    [3.12, 1, 'cubicOut'],
  ],
  textShift: [
    [2.3, 26],
    [3.12, 0, 'cubicOut'],
  ],
  ambient: [
    [0.1, 0],
    [1.6, 1],
    [3.4, 1],
    [3.85, 0.1],
  ],
} satisfies Record<string, Keyframe[]>;

/** Where a moving value of the design stands at a time. */
export const at = (name: keyof typeof tracks, time: number) => track(tracks[name], time);

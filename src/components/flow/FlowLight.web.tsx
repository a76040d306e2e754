/*
 * Draws a light as a stack of dashed strokes that CSS moves along the path. FlowClock supplies the
 * shared keyframes and, through context, whether the animations run; FlowLight gives each stroke
 * its own start and end offsets as custom properties. A FlowLight therefore needs a FlowClock on
 * the page, or its animation has no keyframes.
 */
import { createContext, useContext, type CSSProperties, type ReactNode } from 'react';
import { CAPSULE_STROKES, getDashOffsets, type FlowPath } from './flowPath';

export type FlowLightProps = {
  path: FlowPath;
  color: string;
  width: number;
  light: number;
  period: number;
  direction: 'forward' | 'reverse';
};

const Running = createContext(true);

const KEYFRAMES = '@keyframes flow-light { from { stroke-dashoffset: var(--flow-from) } to { stroke-dashoffset: var(--flow-to) } }';

/** The browser runs the lights by itself; no script works while they move. */
export function FlowClock({ running, children }: { running: boolean; children: ReactNode }) {
  return (
    <Running.Provider value={running}>
      <style>{KEYFRAMES}</style>
      {children}
    </Running.Provider>
  );
}

export function FlowLight({ path, color, width, light, period, direction }: FlowLightProps) {
  const isRunning = useContext(Running);
  return CAPSULE_STROKES.map(({ share, opacity }) => {
    const length = light * share;
    // With a path of 100, a light of 20 and a stroke of 5.6, forward goes from 5.6 to -114.4: the
    // head moves from 0 to 120. The gap of 140 exceeds this travel of 120, so no second dash
    // shows.
    const [from, to] = getDashOffsets(path.length, light, length, direction === 'forward');
    // Pausing keeps the light where it is; removing the animation would send it back.
    const style = {
      '--flow-from': from,
      '--flow-to': to,
      animation: `flow-light ${period}ms linear infinite`,
      animationPlayState: isRunning ? 'running' : 'paused',
    } as CSSProperties;
    return (
      <path
        // A new speed begins a new pass, so that the light never jumps.
        key={`${share} ${period}`}
        d={path.d}
        fill="none"
        stroke={color}
        strokeOpacity={opacity}
        strokeWidth={width}
        strokeLinecap="round"
        strokeDasharray={`${length} ${path.length + 2 * light}`}
        style={style}
      />
    );
  });
}

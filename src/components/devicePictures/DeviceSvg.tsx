/*
 * Gives the device drawings one canvas, common materials and small shared parts. DeviceSvg defines
 * a gradient for each material, then calls its child, which is a function and not an element, with
 * references to those gradients. The drawing uses them as fills and places its shapes in 120 by
 * 120 units, so size scales the whole picture.
 */
import { useId, type ReactNode } from 'react';
import Svg, { Defs, Ellipse, LinearGradient, Rect, Stop } from 'react-native-svg';

const materials = {
  /** White plastic, the body of most devices. */
  shell: ['#F6F9FC', '#B7C3D1'],
  steel: ['#94A2B4', '#566275'],
  dark: ['#465263', '#1F2732'],
  glass: ['#24405E', '#0B1622'],
  cell: ['#2F6CB0', '#143A66'],
} as const;

export type Paint = Record<keyof typeof materials, string>;
export type Drawing = (paint: Paint) => ReactNode;

/**
 * Lamp compares its colour with off to leave out the glow, so off must differ from the lit
 * colours.
 */
export const lights = { blue: '#4DB4FF', green: '#3DDC84', red: '#FF4D4F', amber: '#FFC45C', off: '#7C899A' } as const;

type Props = { size: number; opacity?: number; children: Drawing };

/** The canvas of a device's picture, 120 by 120, with the materials that all devices are made of. */
export function DeviceSvg({ size, opacity = 1, children: draw }: Props) {
  // Each picture has its own id prefix, so that gradients of several pictures on one page don't
  // clash. The same id and name must be joined in the definition and in the reference.
  const id = useId();
  const names = Object.keys(materials) as (keyof Paint)[];
  const paint = Object.fromEntries(names.map((name) => [name, `url(#${id}${name})`])) as Paint;
  return (
    <Svg width={size} height={size} viewBox="0 0 120 120" opacity={opacity} pointerEvents="none" aria-hidden>
      <Defs>
        {names.map((name) => (
          <LinearGradient key={name} id={id + name} x1="0" y1="0" x2="0.35" y2="1">
            <Stop offset="0" stopColor={materials[name][0]} />
            <Stop offset="1" stopColor={materials[name][1]} />
          </LinearGradient>
        ))}
      </Defs>
      {draw(paint)}
    </Svg>
  );
}

/** The shade that a standing device throws. */
export const Ground = ({ width = 76, y = 109 }: { width?: number; y?: number }) => (
  <Ellipse cx={60} cy={y} rx={width / 2} ry={4} fill="#000000" opacity={0.4} />
);

type LampProps = { x: number; y: number; width: number; height?: number; color?: string };

/** A lit strip or dot with the glow around it. */
export const Lamp = ({ x, y, width, height = width, color = lights.blue }: LampProps) => (
  <>
    {color !== lights.off && (
      <Rect x={x - 3} y={y - 3} width={width + 6} height={height + 6} rx={Math.min(width, height) / 2 + 3} fill={color} opacity={0.28} />
    )}
    <Rect x={x} y={y} width={width} height={height} rx={Math.min(width, height) / 2} fill={color} />
  </>
);

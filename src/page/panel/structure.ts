import type { PanelContactCode, PanelPhase } from '@/models/panel/panel';

/** The frame in which the inside of the panel is drawn. */
export const STRUCTURE_SIZE = { width: 644, height: 820 } as const;

/** Where the ports' names stand: the middle of their upper edge. */
export const PORT_MARKERS = [
  { portId: 'P1', x: 105.5, y: 745 },
  { portId: 'P2', x: 152, y: 728 },
  { portId: 'P3', x: 224, y: 745 },
  { portId: 'P4', x: 292.5, y: 728 },
  { portId: 'P5', x: 360.5, y: 745 },
  { portId: 'P6', x: 427.5, y: 728 },
  { portId: 'P7', x: 495, y: 745 },
] as const;

type Marker = { diCode: PanelContactCode; x: number; y: number };

/** The lamps of the contactors: their upper left corner. */
export const DI_MARKERS: Record<PanelPhase, readonly Marker[]> = {
  single: [
    { diCode: 'KM1', x: 228, y: 349 },
    { diCode: 'KM2', x: 298.8, y: 349 },
    { diCode: 'KM3.1', x: 364.8, y: 349 },
    { diCode: 'KM3.2', x: 430.8, y: 349 },
    { diCode: 'KM4', x: 497.8, y: 349 },
  ],
  three: [
    { diCode: 'KM1', x: 229.2, y: 350.5 },
    { diCode: 'KM2', x: 297.1, y: 350.5 },
    { diCode: 'KM3.1', x: 364.5, y: 350.5 },
    { diCode: 'KM3.2', x: 431.3, y: 350.5 },
    { diCode: 'KM4', x: 499.1, y: 350.5 },
  ],
};
export const MARKER_SIZE = 13;

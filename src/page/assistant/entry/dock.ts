import { clamp } from '@/lib/clamp';
import { toText } from '@/lib/text';

export const AI_ASSISTANT_ENTRY_SIZE = 88;
export const AI_ASSISTANT_ENTRY_RADIUS = 44;
const AI_ASSISTANT_EDGE_GAP = 18;
const AI_ASSISTANT_TOP_GAP = 8;
/** Leaves the tab bar free. */
const AI_ASSISTANT_BOTTOM_OFFSET = 72;
export const AI_ASSISTANT_DRAG_THRESHOLD = 6;

export type AiAssistantDockPosition = {
  side: 'left' | 'right';
  /** 0 at the top of the range, 1 at its bottom. */
  verticalRatio: number;
};

export const DEFAULT_AI_ASSISTANT_DOCK_POSITION: AiAssistantDockPosition = { side: 'right', verticalRatio: 1 };

/** The range of the button's upper left corner. */
type AiAssistantDockBounds = { minX: number; maxX: number; minY: number; maxY: number };

type Insets = { top: number; right: number; bottom: number; left: number };
export type Point = { x: number; y: number };

export function getAiAssistantDockBounds({ width, height, insets }: { width: number; height: number; insets: Insets }): AiAssistantDockBounds {
  const minX = insets.left + AI_ASSISTANT_EDGE_GAP;
  const minY = insets.top + AI_ASSISTANT_TOP_GAP;
  return {
    minX,
    maxX: Math.max(minX, width - insets.right - AI_ASSISTANT_EDGE_GAP - AI_ASSISTANT_ENTRY_SIZE),
    minY,
    maxY: Math.max(minY, height - Math.max(insets.bottom, 16) - AI_ASSISTANT_BOTTOM_OFFSET - AI_ASSISTANT_ENTRY_SIZE),
  };
}

export const clampAiAssistantPoint = ({ x, y }: Point, { minX, maxX, minY, maxY }: AiAssistantDockBounds): Point => ({
  x: clamp(x, minX, maxX),
  y: clamp(y, minY, maxY),
});

export const getAiAssistantDockPoint = ({ side, verticalRatio }: AiAssistantDockPosition, { minX, maxX, minY, maxY }: AiAssistantDockBounds): Point => ({
  x: side === 'left' ? minX : maxX,
  y: minY + (maxY - minY) * clamp(verticalRatio, 0, 1),
});

export function getNearestAiAssistantDockPosition(point: Point, bounds: AiAssistantDockBounds): AiAssistantDockPosition {
  const { x, y } = clampAiAssistantPoint(point, bounds);
  const { minX, maxX, minY, maxY } = bounds;
  return { side: x - minX <= maxX - x ? 'left' : 'right', verticalRatio: maxY === minY ? 0 : (y - minY) / (maxY - minY) };
}

/** Moves a docked button outwards until its outer half lies beyond the edge. */
export function getAiAssistantCollapsedOffset(side: AiAssistantDockPosition['side'], insets: Insets): number {
  const reach = insets[side] + AI_ASSISTANT_EDGE_GAP + AI_ASSISTANT_ENTRY_RADIUS;
  return side === 'left' ? -reach : reach;
}

/** The room on each side of the button in which it moves. */
export const getAiAssistantInteractionBuffer = (insets: Insets): number =>
  Math.max(insets.left, insets.right) + AI_ASSISTANT_EDGE_GAP + AI_ASSISTANT_ENTRY_RADIUS;

/** Online, offline and faulty sites; others are still being built or reviewed. */
const talkedAbout = [1, 2, 3];
const pathsWithout = ['/page/welcome', '/page/ai', '/page/smartHome/addDevice'];

/** Whether the assistant is offered on a screen. */
export function shouldShowAiAssistantEntry(token: unknown, path: string, sites: readonly { status?: unknown }[] = []): boolean {
  if (!toText(token) || !sites.some(({ status }) => talkedAbout.includes(Number(status ?? NaN)))) return false;
  return path !== '/page/auth/login' && !pathsWithout.some((without) => path === without || path.startsWith(`${without}/`));
}

import { AI_ASSISTANT_DRAG_THRESHOLD } from '../entry/dock';

export const hasExceededAiAssistantDragThreshold = (dx: number, dy: number): boolean =>
  Math.abs(dx) > AI_ASSISTANT_DRAG_THRESHOLD || Math.abs(dy) > AI_ASSISTANT_DRAG_THRESHOLD;

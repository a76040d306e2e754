import type { Point } from '@/components/flow/geometry';

export type PanelRoute = { left: number; top: number; nodeWidth: number; height: number; points: Point[] };
export type PanelFlowLayout = { centerWidth: number; centerHeight: number; centerLeft: number; centerTop: number; routes: PanelRoute[]; height: number };

/** Boxes side by side. */
export const NODE_GAP = 8;
const ROW_LENGTH = 4;
/** From a row of boxes to the panel. */
const REACH = 48;

/**
 * The ports around the panel, four above and the rest below, each with its line. In long rows the outer boxes stand nearer to the
 * panel and reach its sides; the inner ones reach its upper or lower edge.
 */
export function panelFlowLayout(width: number, count: number, nodeWidth: number, topHeight: number, bottomHeight: number, aspect: number): PanelFlowLayout {
  const top = Math.min(ROW_LENGTH, count);
  const bottom = Math.max(0, count - ROW_LENGTH);
  const centerWidth = Math.min(112, 0.27 * width);
  const centerHeight = centerWidth * aspect;
  const centerLeft = (width - centerWidth) / 2;
  const drop = top >= 3 ? Math.min(REACH, 0.45 * topHeight) : 0;
  const centerTop = topHeight + REACH + drop / 2;
  const centerBottom = centerTop + centerHeight;
  const bottomTop = centerBottom + REACH - drop / 2;

  const routes = Array.from({ length: count }, (_, index): PanelRoute => {
    const isTop = index < ROW_LENGTH;
    const [column, length] = isTop ? [index, top] : [index - ROW_LENGTH, bottom];
    const isLong = length >= 3;
    const isEdge = isLong && (column === 0 || column === length - 1);
    const left = isLong
      ? (column * (width - nodeWidth)) / (length - 1)
      : (width - length * nodeWidth - (length - 1) * NODE_GAP) / 2 + column * (nodeWidth + NODE_GAP);
    const height = isTop ? topHeight : bottomHeight;
    const boxTop = isTop ? (isEdge ? drop : 0) : bottomTop + (isEdge ? 0 : drop);
    const anchor = { x: left + nodeWidth / 2, y: isTop ? boxTop + height : boxTop };
    const box = { left, top: boxTop, nodeWidth, height };
    if (isEdge) {
      const target = { x: column === 0 ? centerLeft : centerLeft + centerWidth, y: centerTop + centerHeight * (isTop ? 0.3 : 0.7) };
      return { ...box, points: [anchor, { x: anchor.x, y: target.y }, target] };
    }
    const [slot, slots] = isLong ? [column - 1, length - 2] : [column, length];
    const target = { x: centerLeft + (centerWidth * (slot + 1)) / (slots + 1), y: isTop ? centerTop : centerBottom };
    const middle = (anchor.y + target.y) / 2;
    return { ...box, points: [anchor, { x: anchor.x, y: middle }, { x: target.x, y: middle }, target] };
  });
  return { centerWidth, centerHeight, centerLeft, centerTop, routes, height: bottom > 0 ? bottomTop + drop + bottomHeight : centerBottom };
}

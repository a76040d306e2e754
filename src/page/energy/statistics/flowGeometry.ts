import { getDotSpeed, roundPolyline, type Point } from '@/components/flow/geometry';
import type { FlowNode, FlowNodeId } from './flowReadings';

export type Box = { x: number; y: number; width: number; height: number };

export type FlowRoute = {
  id: FlowNodeId;
  points: Point[];
  isActive: boolean;
  isReversed: boolean;
  /** How fast its dot runs; 0 for a still route. */ speed: number;
};

const NODE_WIDTH = 94;
const NODE_HEIGHT = 142;
const CENTER_WIDTH = 104;
/** The least room for a route between a column and the centre. */
const GAP = 10;
/** One line of the panels' second reading. */
export const DETAIL_LINE = 12;

/** Where the parts stand in a diagram of that width. `detailHeight` is the room of the panels' second reading; null without one. */
export function getFlowBoxes(width: number, detailHeight: number | null, hasGenerator: boolean) {
  const nodeWidth = Math.min(NODE_WIDTH, (width - CENTER_WIDTH) / 2 - GAP);
  const shift = detailHeight === null ? 0 : Math.max(0, detailHeight - DETAIL_LINE);
  const middle = width / 2;
  const place = (x: number, y: number, height = NODE_HEIGHT): Box => ({ x, y, width: nodeWidth, height });
  const right = width - nodeWidth;
  return {
    height: (hasGenerator ? 508 : 424) + shift,
    center: { x: middle - CENTER_WIDTH / 2, y: 184 + shift, width: CENTER_WIDTH, height: NODE_HEIGHT },
    nodes: {
      pv: place(middle - nodeWidth / 2, 0, detailHeight === null ? NODE_HEIGHT : NODE_HEIGHT + 15 + shift),
      home: place(0, 84 + shift),
      battery: place(right, 84 + shift),
      grid: place(0, 282 + shift),
      charger: place(right, 282 + shift),
      generator: place(middle - nodeWidth / 2, 366 + shift),
    } satisfies Record<FlowNodeId, Box>,
  };
}

type Boxes = ReturnType<typeof getFlowBoxes>;

/** From the start of a positive flow to its end: panels and battery feed the centre, the others are fed. */
function getPoints(id: FlowNodeId, { nodes, center }: Boxes): Point[] {
  const node = nodes[id];
  const middle = center.x + center.width / 2;
  if (id === 'pv')
    return [
      { x: middle, y: node.y + node.height },
      { x: middle, y: center.y },
    ];
  if (id === 'generator')
    return [
      { x: middle, y: node.y },
      { x: middle, y: center.y + center.height },
    ];
  const isLeft = node.x < center.x;
  const [nodeEdge, centerEdge] = isLeft ? [node.x + node.width, center.x] : [node.x, center.x + center.width];
  const between = (nodeEdge + centerEdge) / 2;
  const nodeY = node.y + node.height / 2;
  const centerY = center.y + center.height / 2 + (nodeY < center.y + center.height / 2 ? -12 : 12);
  const fromCenter = [
    { x: centerEdge, y: centerY },
    { x: between, y: centerY },
    { x: between, y: nodeY },
    { x: nodeEdge, y: nodeY },
  ];
  return id === 'battery' ? fromCenter.reverse() : fromCenter;
}

const SLOWEST = 0.6;

export function getFlowRoutes(nodes: readonly Pick<FlowNode, 'id' | 'power'>[], boxes: Boxes): FlowRoute[] {
  const largest = Math.max(0, ...nodes.map(({ power }) => Math.abs(power)));
  return nodes.map(({ id, power }) => {
    const isReversed = power < 0 && id !== 'pv' && id !== 'home';
    const points = getPoints(id, boxes);
    return {
      id,
      isActive: power !== 0,
      isReversed,
      speed: getDotSpeed(power, largest, SLOWEST),
      points: roundPolyline(isReversed ? points.reverse() : points),
    };
  });
}

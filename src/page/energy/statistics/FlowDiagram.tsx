/*
 * Draws the site's nodes around a centre and the connections between them. Readings become nodes,
 * the measured width becomes boxes, and both together become routes, which are painted before the
 * boxes so that the lines lie beneath. Two sizes are known only after layout, the width and the
 * height of the panels' detail line; each is measured, stored in state and fed back into the
 * geometry. While loading, the boxes keep their places and hold placeholders, and no routes are
 * drawn.
 */
import { useMemo, useState, type ReactNode } from 'react';
import { View } from 'react-native';
import { useStable } from '@/components/charts/useStable';
import { useFlowAnimationClock } from '@/components/flow/motion';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { colors } from '@/lib/colors';
import { DETAIL_LINE, getFlowBoxes, getFlowRoutes, type Box } from './flowGeometry';
import { FlowCenterNode, FlowNodeBox } from './FlowNodeBox';
import { FlowPath } from './FlowPath';
import { hasPanel, readFlowNodes, type FlowSource } from './flowReadings';

type Props = { source: FlowSource; isLoading: boolean; animationEnabled: boolean };

/** The site's devices around its home, joined by what flows between them. */
export function FlowDiagram({ source, isLoading, animationEnabled }: Props) {
  // Zero means not yet measured: the outer view is laid out first, and its content follows once
  // the width is known.
  const [width, setWidth] = useState(0);
  // One line is assumed until the panels' box reports what its detail really takes.
  const [detailHeight, setDetailHeight] = useState(DETAIL_LINE);
  const nodes = readFlowNodes(source);
  const hasOtherSupply = nodes.some(({ id, detail }) => id === 'pv' && detail);
  const hasGenerator = nodes.some(({ id }) => id === 'generator');

  // The detail height counts only when the pv node has a detail; otherwise null goes in, and a
  // height measured earlier has no effect.
  const boxes = useMemo(() => getFlowBoxes(width, hasOtherSupply ? detailHeight : null, hasGenerator), [width, hasOtherSupply, detailHeight, hasGenerator]);
  // This array is new on every render, and useStable keeps that from running the routes memo each
  // time. Only id and power are taken, since changes in labels or status do not move a route.
  const flows = useStable(nodes.map(({ id, power }) => ({ id, power })));
  const routes = useMemo(() => getFlowRoutes(flows, boxes), [flows, boxes]);
  // The clock is asked to run only if animation is allowed and at least one route is active.
  const clock = useFlowAnimationClock(animationEnabled && routes.some(({ isActive }) => isActive));
  // Phases spread the dots: four routes start at 0, 0.25, 0.5 and 0.75. They are set before
  // sorting, so a route that turns active keeps its phase. Active routes come last and are painted
  // over the still ones. The sort works on the copy that map made, not on the memoized routes.
  const drawn = routes.map((route, index) => ({ ...route, phase: index / routes.length })).sort((a, b) => Number(a.isActive) - Number(b.isActive));

  return (
    <View
      style={{ height: boxes.height, opacity: isLoading ? 0.55 : 1 }}
      onLayout={({ nativeEvent: { layout } }) => {
        // Changes below half a unit are ignored, so rounding in layout can't cause render after
        // render: 360.3 after 360 is dropped, 361 is taken.
        if (Math.abs(layout.width - width) >= 0.5) setWidth(layout.width);
      }}
    >
      {width > 0 && (
        <>
          {!isLoading &&
            drawn.map(({ id, phase, speed, points, isActive }) => (
              <FlowPath key={id} clock={clock} phase={phase} speed={speed} points={points} active={isActive} animate={animationEnabled} />
            ))}
          {nodes.map((node) => (
            <Place key={node.id} box={boxes.nodes[node.id]}>
              {isLoading ? (
                <Placeholder />
              ) : (
                <FlowNodeBox
                  {...node}
                  onDetailHeight={(height) => {
                    // The measured height moves the very boxes it was measured in, so the same
                    // threshold is needed to let this settle.
                    if (Math.abs(height - detailHeight) >= 0.5) setDetailHeight(height);
                  }}
                />
              )}
            </Place>
          ))}
          <Place box={boxes.center}>
            {isLoading ? (
              <Placeholder>
                <CupertinoActivityIndicator color={colors.highlight} />
              </Placeholder>
            ) : (
              <FlowCenterNode hasPanel={hasPanel(source)} />
            )}
          </Place>
        </>
      )}
    </View>
  );
}

/**
 * Puts its content at a box given in the diagram's own coordinates. The content fills it by flex:
 * 1.
 */
const Place = ({ box: { x, y, width, height }, children }: { box: Box; children: ReactNode }) => (
  <View pointerEvents="none" style={{ position: 'absolute', left: x, top: y, width, height }}>
    {children}
  </View>
);

/**
 * Fills the whole box of the node it stands for, so nothing jumps when the readings arrive.
 */
const Placeholder = ({ children }: { children?: ReactNode }) => (
  <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', borderRadius: 12, backgroundColor: colors.card }}>{children}</View>
);

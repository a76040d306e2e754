/*
 * Stacks three discs, the later ones on top. Each is shifted by its own radius to centre it on the
 * parent's origin: radius 3 spans -3 to 3.
 */
import { View } from 'react-native';

const Disc = ({ radius, color }: { radius: number; color: string }) => (
  <View style={{ position: 'absolute', top: -radius, left: -radius, width: 2 * radius, height: 2 * radius, borderRadius: radius, backgroundColor: color }} />
);

/** A glowing dot around the place where it stands. */
export const FlowDisc = () => (
  <>
    <Disc radius={7.5} color="rgba(44,224,145,0.18)" />
    <Disc radius={3} color="#2CE091" />
    <Disc radius={1.25} color="rgba(255,255,255,0.9)" />
  </>
);

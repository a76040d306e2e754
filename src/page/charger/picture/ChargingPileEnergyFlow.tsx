import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { DevicePicture } from '@/components/devicePictures/DevicePicture';
import { PathFlowCapsule } from '@/components/flow/PathFlowCapsule';
import { resolveChargingPileImage } from './chargerPicture';
import { CABLE, CABLE_PATH, CHARGING_PILE_FLOW_BEZIERS, CHARGING_PILE_FLOW_POINTS } from './energyPath';

const HEIGHT = 330;
const FLOW_COLOR = '#16E1A0';

/** Faces left; the cable goes in behind. */
const Car = () => (
  <Svg width="100%" height="100%" viewBox="0 0 160 72" aria-hidden>
    <Defs>
      <LinearGradient id="car-body" x1="0" y1="0" x2="0" y2="1">
        <Stop offset="0" stopColor="#7FB4EC" />
        <Stop offset="1" stopColor="#2F5F94" />
      </LinearGradient>
    </Defs>
    <Path
      d="M6 48C6 38 14 34 28 32L52 12C56 8 62 6 70 6H104C114 6 120 9 126 15L140 29C150 31 156 36 156 46V52C156 56 153 58 149 58H11C8 58 6 56 6 52Z"
      fill="url(#car-body)"
    />
    <Path d="M36 31L56 14C58 12.5 61 12 64 12H80V31ZM84 12H103C110 12 114 14 118 18L130 31H84Z" fill="#12212F" />
    <Path d="M6 44H20M146 42H156" stroke="#DDEBFA" strokeWidth={2.5} strokeLinecap="round" />
    {[38, 124].map((x) => (
      <Circle key={x} cx={x} cy={58} r={11} fill="#0D1520" stroke="#9DB2C8" strokeWidth={4} />
    ))}
    <Circle cx={140} cy={36} r={4} fill="#0D1520" stroke={FLOW_COLOR} strokeWidth={1.5} />
  </Svg>
);

type Props = { factoryType?: string; mode: 'charging' | 'completed' };

/** The car on its charger. While it charges, a light runs along the cable. */
export function ChargingPileEnergyFlow({ factoryType, mode }: Props) {
  return (
    <View style={{ height: HEIGHT }}>
      <View style={styles.car}>
        <Car />
      </View>
      <View pointerEvents="none" style={styles.cable}>
        <Svg width="100%" height="100%" viewBox={`0 0 ${CABLE.width} ${CABLE.height}`} preserveAspectRatio="none" aria-hidden>
          <Path d={CABLE_PATH} stroke="#33475C" strokeWidth={4} fill="none" strokeLinecap="round" />
        </Svg>
        {mode === 'charging' && (
          <PathFlowCapsule
            points={CHARGING_PILE_FLOW_POINTS}
            beziers={CHARGING_PILE_FLOW_BEZIERS}
            viewBoxWidth={CABLE.width}
            viewBoxHeight={CABLE.height}
            preserveAspectRatio="none"
            speedMs={1800}
            color={FLOW_COLOR}
            widthRatio={0.5}
            strokeWidth={3}
            containerStyle={StyleSheet.absoluteFill}
          />
        )}
      </View>
      <View style={styles.charger}>
        <DevicePicture name={resolveChargingPileImage(factoryType, true)} size={110} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  car: { position: 'absolute', left: '1%', top: 143, width: '41%', height: 70 },
  cable: { position: 'absolute', left: '36.5%', top: 80, width: '52.5%', height: 200 },
  charger: { position: 'absolute', right: '4%', top: 11 },
});

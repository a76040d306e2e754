/*
 * Holds the table of point types, looks up the icon for a type, and draws an icon on a round
 * gradient badge. The lookup skips the entry with the empty value, so an empty or unknown type
 * falls back to the gauge, while 3, '3' and '遥控' all give the power icon.
 */
import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Stop } from 'react-native-svg';
import { Icon, type IconName } from '@/components/ui/Icon';
import type { PointType } from '@/queries/gateway';

/** What a gateway measures, signals, does and lets be set; the labels are smart-home texts. */
export const pointTypes: { value: PointType; label: '全部' | '遥测' | '遥信' | '遥控' | '遥调'; icon: IconName }[] = [
  { value: '', label: '全部', icon: 'format-list-bulleted' },
  { value: '1', label: '遥测', icon: 'gauge' },
  { value: '2', label: '遥信', icon: 'access-point' },
  { value: '3', label: '遥控', icon: 'power' },
  { value: '4', label: '遥调', icon: 'tune' },
];

/** Points name their type by its code or by its Chinese name. */
export const getPointTypeIcon = (type: unknown): IconName =>
  pointTypes.find(({ value, label }) => value && (value === String(type) || label === type))?.icon ?? 'gauge';

export function PointTypeIconBadge({ icon, size }: { icon: IconName; size: number }) {
  // Gives each badge its own gradient id, so that several badges in one web document do not refer
  // to the same one.
  const id = useId();
  return (
    <View style={{ width: size, height: size, alignItems: 'center', justifyContent: 'center' }}>
      <Svg style={StyleSheet.absoluteFill} viewBox="0 0 2 2" aria-hidden>
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor="#FEFDFD" />
            <Stop offset="1" stopColor="#B0D9FE" />
          </LinearGradient>
        </Defs>
        <Circle cx={1} cy={1} r={1} fill={`url(#${id})`} />
      </Svg>
      <Icon name={icon} size={14} color="#1565C0" />
    </View>
  );
}

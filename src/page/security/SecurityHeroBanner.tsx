/*
 * Draws the head of a topic page: a night scene filling the background and, at its foot, a card
 * with icon, title, description and a coloured dot. The alarm and isKnown flags are folded into
 * three states, alarm, unknown and well, and one colour derived from them is used for both icon
 * and dot. The topic picks the icon and the details of the scene, but has no part in the state.
 */
import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Rect, Stop } from 'react-native-svg';
import { SecurityNodeIcon } from './SecurityNodeIcon';
import { CardSvg } from '@/components/ui/CardSvg';
import { Text } from '@/components/ui/Text';
import {
  SECURITY_ALARM_BACKGROUND_COLOR,
  SECURITY_ALARM_COLOR,
  SECURITY_ALARM_ICON_BACKGROUND_COLOR,
  SECURITY_ALARM_TEXT_COLOR,
  protectionColors,
} from '@/models/security/alarmColors';

/**
 * Also serves as the icon type. The scene tests for one topic at a time, so a third one would get
 * the blue glow together with the flame until both tests are extended.
 */
type Topic = 'fire' | 'electrical';
type Props = {
  topic: Topic;
  /**
   * Outranks isKnown: an alarm is shown even when the rest is uncertain.
   */
  alarm: boolean;
  /** False while nobody can say that all is well. */
  isKnown: boolean;
  /**
   * Shown only while the state is known; otherwise a fixed "unknown" text replaces it.
   */
  title: string;
  /**
   * An empty string leaves the line out, and so does the unknown state.
   */
  description: string;
};

/** The home in the dark, watched over: warm for fire, with its wires for energy. */
function HeroPicture({ topic }: { topic: Topic }) {
  // SVG refers to a gradient by id, so each picture needs its own; with a shared id, one banner
  // could pick up the glow of another.
  const id = useId();
  // Colours both the lower part of the sky and the halo behind the house.
  const glow = topic === 'fire' ? '#C9733A' : '#2F7FD0';
  // "slice" scales the 390 by 300 drawing until it covers the box and crops the rest evenly. At a
  // width of 780 and a height of 300 it is doubled to 780 by 600, and only the middle half of its
  // height is seen. Shapes are painted in order: the opaque rectangle has to lie under the
  // gradient, whose middle stop is translucent, and the bolt or flame comes last to stand in front
  // of the house.
  return (
    <Svg width="100%" height="100%" viewBox="0 0 390 300" preserveAspectRatio="xMidYMid slice" style={StyleSheet.absoluteFill}>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#1B2B3C" />
          <Stop offset="0.7" stopColor={glow} stopOpacity={0.55} />
          <Stop offset="1" stopColor="#20232B" />
        </LinearGradient>
      </Defs>
      <Rect width="390" height="300" fill="#20232B" />
      <Rect width="390" height="300" fill={`url(#${id})`} />
      <Circle cx="195" cy="150" r="96" fill={glow} opacity={0.18} />
      <Path d="M105 152 L195 82 L285 152 V226 H105 Z" fill="#17202B" />
      <Path d="M94 156 L195 76 L296 156 L288 166 L195 92 L102 166 Z" fill="#2B3A4B" />
      {[130, 178, 226].map((x) => (
        <Rect key={x} x={x} y="166" width="30" height="30" rx="3" fill="#FFD27A" opacity={0.85} />
      ))}
      {topic === 'electrical' ? (
        <Path d="M200 100 L178 140 H194 L186 172 L214 130 H198 L208 100 Z" fill="#7FC4FF" />
      ) : (
        <Path
          d="M195 98 C216 122 214 134 208 146 C206 138 202 136 200 132 C200 146 190 146 192 160 C178 152 176 136 184 124 C188 118 194 112 195 98 Z"
          fill="#FF9F5A"
        />
      )}
    </Svg>
  );
}

/** Opens a topic: whether all is well, over a picture of what is watched. */
export function SecurityHeroBanner({ topic, alarm, isKnown, title, description }: Props) {
  const { t } = useTranslation();
  // With alarm false and isKnown false the banner is unknown; with alarm true it isn't, whatever
  // isKnown says.
  const isUnknown = !alarm && !isKnown;
  // Alarm is tested first, then unknown, so the safe colour is left only for a known state without
  // an alarm.
  const color = alarm ? SECURITY_ALARM_COLOR : isUnknown ? protectionColors.unknown : protectionColors.safe;
  // The picture is absolutely positioned and takes no part in the layout, so flex-end sets the
  // card alone at the bottom. The alert role is given only during an alarm, to have screen readers
  // announce it. Outside an alarm the disc behind the icon is the state colour with 33 appended as
  // alpha (20%), which needs a six-digit hex colour.
  return (
    <View style={{ height: 300, justifyContent: 'flex-end', alignItems: 'center', paddingBottom: 12 }}>
      <HeroPicture topic={topic} />
      <View
        role={alarm ? 'alert' : undefined}
        style={{
          width: '88%',
          flexDirection: 'row',
          alignItems: 'center',
          gap: 12,
          padding: 14,
          borderRadius: 16,
          backgroundColor: alarm ? SECURITY_ALARM_BACKGROUND_COLOR : 'rgba(29,37,43,0.74)',
        }}
      >
        <CardSvg fillColor={alarm ? SECURITY_ALARM_COLOR : '#FFFFFF'} fillOpacity={alarm ? 0.12 : 0.04} />
        <View
          style={{
            width: 44,
            height: 44,
            borderRadius: 22,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: alarm ? SECURITY_ALARM_ICON_BACKGROUND_COLOR : `${color}33`,
          }}
        >
          <SecurityNodeIcon type={topic} color={color} width={24} height={24} />
        </View>
        <View style={{ flex: 1, gap: 2 }}>
          <Text strong fontSize={18} lineHeight={24}>
            {isUnknown ? t('security.status.unknown') : title}
          </Text>
          {description && !isUnknown ? (
            <Text kind="caption" color={alarm ? SECURITY_ALARM_TEXT_COLOR : '#A7B1BA'}>
              {description}
            </Text>
          ) : null}
        </View>
        <View style={{ width: 8, height: 8, borderRadius: 4, backgroundColor: color }} />
      </View>
    </View>
  );
}

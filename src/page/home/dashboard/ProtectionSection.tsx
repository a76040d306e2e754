/*
 * Shows a grid with one card for each entry of `PROTECTIONS`. The cards share one security
 * reading, and each takes its own state and alarm count from it through `getProtection`. That
 * state then decides the words, the colours, the movement of the icon and where a press leads.
 * While the reading loads, only the state's text gives way to a placeholder; the title stays and
 * the card can be pressed.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import Animated from 'react-native-reanimated';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebounced } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { getProtection, PROTECTIONS, type Protection, type ProtectionState } from '@/models/security/protection';
import type { HomeSecurityStatus } from '@/services/api/home';
import { AwaitedText } from '../AwaitedText';
import type { Reading } from './figures';

/**
 * Typed by `ProtectionState`, so a new state doesn't compile until it has a look here.
 */
const looks: Record<ProtectionState, { label: string; color: string }> = {
  noDevice: { label: 'home.protection.noDevice', color: colors.quiet },
  alarm: { label: 'home.protection.alarm', color: colors.bad },
  offline: { label: 'home.protection.offline', color: colors.quiet },
  normal: { label: 'home.protection.normal', color: colors.good },
  unknown: { label: 'home.runStatus.unknown', color: colors.quiet },
};

/**
 * One direction takes 700 ms, so a full breath takes 1.4 seconds. Without 'alternate' the icon
 * would jump from 0.35 back to full opacity at each repeat.
 */
const breathing = {
  animationName: { from: { opacity: 1 }, to: { opacity: 0.35 } },
  animationDuration: 700,
  animationIterationCount: 'infinite',
  animationDirection: 'alternate',
} as const;

function ProtectionCard({ protection, security }: { protection: Protection; security: Reading<HomeSecurityStatus> }) {
  const { t } = useTranslation();
  const navigate = useDebounced();
  // Looks at the data alone, so a state exists during loading as well; the colours and the target
  // of a press already follow it then.
  const { state, alarms } = getProtection(security.data, protection.key);
  const { label, color } = looks[state];
  // An alarm whose count is 0 falls back to the plain word, so the card doesn't announce zero
  // alarms.
  const text = state === 'alarm' && alarms > 0 ? t('home.protection.alarmCount', { count: alarms }) : t(label);
  // Offline, normal and unknown share one icon colour, and only the pill tells them apart. The
  // element is made once, as it is drawn either bare or inside the animated wrapper.
  const picture = <Icon name={protection.icon} size={34} color={state === 'alarm' ? color : state === 'noDevice' ? '#5D6878' : colors.pictogram} />;
  // Without a device there is nothing to open on the protection's own page, so the press goes to
  // the web page that the shop badge announces.
  return (
    <Touchable
      onPress={() => navigate(state === 'noDevice' ? '/page/webview/ecology' : protection.route)}
      style={{
        flexBasis: '45%',
        flexGrow: 1,
        alignItems: 'center',
        gap: 8,
        paddingVertical: 16,
        paddingHorizontal: 8,
        borderRadius: 12,
        backgroundColor: 'rgba(255,255,255,0.04)',
      }}
    >
      {state === 'noDevice' && (
        <View style={{ position: 'absolute', top: 6, right: 6, borderRadius: 8, paddingHorizontal: 6, paddingVertical: 2, backgroundColor: colors.accent }}>
          <Text fontSize={10} lineHeight={13}>
            {t('home.protection.shop')}
          </Text>
        </View>
      )}
      {state === 'alarm' ? <Animated.View style={breathing}>{picture}</Animated.View> : picture}
      <Text kind="label">{t(protection.title)}</Text>
      {security.state === 'loading' ? (
        <AwaitedText isPill width={56} height={20} />
      ) : state === 'noDevice' ? (
        <Text kind="caption" color={color}>
          {text}
        </Text>
      ) : (
        <StatusPill compact text={text} color={color} />
      )}
    </Touchable>
  );
}

/** The state of the home's four protection systems. */
export function ProtectionSection({ security }: { security: Reading<HomeSecurityStatus> }) {
  // Passes the whole reading on instead of its data, because the cards need the loading state as
  // well.
  const { t } = useTranslation();
  return (
    <Card style={{ gap: 12 }}>
      <Text strong>{t('home.protection.title')}</Text>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
        {PROTECTIONS.map((protection) => (
          <ProtectionCard key={protection.key} protection={protection} security={security} />
        ))}
      </View>
    </Card>
  );
}

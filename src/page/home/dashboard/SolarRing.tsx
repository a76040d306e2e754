/*
 * Draws the self-sufficiency rate as an arc over a faint full ring, with the figure in the middle.
 * The arc uses a rate limited to 0–100, while the figure shows the rate as it came.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { toNumber } from '@/lib/text';
import type { HomeStatistics } from '@/services/api/home';
import { Figure, type Reading } from './figures';

const SIZE = 96;
const STROKE = 9;
/**
 * A stroke lies half on each side of its circle, so the outer edge just meets the square: 43.5 +
 * 4.5 = 48.
 */
const RADIUS = (SIZE - STROKE) / 2;
/**
 * The circumference, about 273.3; the arc's dash is measured against it.
 */
const ROUND = 2 * Math.PI * RADIUS;

/** How much of the home's need its own sun covers. */
export function SolarRing({ statistics, isAlone }: { statistics: Reading<HomeStatistics>; isAlone: boolean }) {
  const { t } = useTranslation();
  const rate = statistics.data?.selfSufficientRate;
  // A rate of 25 gives 0.25 and a dash of about 68.3; 130 fills the ring and a negative rate
  // leaves it empty.
  const share = Math.min(100, Math.max(0, toNumber(rate))) / 100;
  // The gap is a whole circumference long, so the dash can't repeat within the ring. Turning by
  // -90 degrees moves its start from the right to the top. At zero the arc is left out, because
  // round caps would still paint a dot.
  return (
    <Card style={{ ...(isAlone ? { flex: 1 } : { width: 148 }), padding: 14, gap: 10, alignItems: 'center' }}>
      <Text kind="caption" tone="secondary" alignSelf="flex-start">
        {t('home.fromSolar')}
      </Text>
      <View style={{ width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' }}>
        <Svg width={SIZE} height={SIZE} style={{ position: 'absolute' }}>
          <Circle cx={SIZE / 2} cy={SIZE / 2} r={RADIUS} fill="none" stroke="rgba(255,255,255,0.1)" strokeWidth={STROKE} />
          {share > 0 && (
            <Circle
              cx={SIZE / 2}
              cy={SIZE / 2}
              r={RADIUS}
              fill="none"
              stroke="#FFC24B"
              strokeWidth={STROKE}
              strokeLinecap="round"
              strokeDasharray={[ROUND * share, ROUND]}
              rotation={-90}
              originX={SIZE / 2}
              originY={SIZE / 2}
            />
          )}
        </Svg>
        <View style={{ maxWidth: SIZE - 2 * STROKE - 8 }}>
          <Figure value={rate} unit={statistics.data?.selfSufficientRateUnit ?? '%'} isAwaited={statistics.state === 'loading'} />
        </View>
      </View>
      <Text kind="caption" color="#FFD98A">
        {t('home.selfSufficiency')}
      </Text>
    </Card>
  );
}

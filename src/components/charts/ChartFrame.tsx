import { useEffect, useRef, useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { Text } from '../ui/Text';

/** The box's width; a burst of changes, as when the phone turns, counts once. */
function useMeasuredWidth(): [width: number, onLayout: (event: LayoutChangeEvent) => void] {
  const [width, setWidth] = useState(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const next = nativeEvent.layout.width;
    clearTimeout(timer.current);
    if (width === 0) setWidth(next);
    else timer.current = setTimeout(() => setWidth(next), 80);
  };
  return [width, onLayout];
}

/** Data that stay away this long are taken as missing. */
const PATIENCE = 2000;

function useLongWait(isWaiting: boolean, source: unknown): boolean {
  const [overdue, setOverdue] = useState<unknown>();
  useEffect(() => {
    setOverdue(undefined);
    if (!isWaiting) return undefined;
    const timer = setTimeout(() => setOverdue(source), PATIENCE);
    return () => clearTimeout(timer);
  }, [isWaiting, source]);
  return isWaiting && overdue === source;
}

type Props = {
  height: number;
  /** What the chart shows, for those who don't see it. */
  label: string;
  /** The data as given: new data get new patience. */
  source: object;
  isEmpty: boolean;
  isLoading: boolean;
  /** There is nothing to wait for. */
  isSurelyEmpty?: boolean;
  children: (width: number) => ReactNode;
};

/** The box of every chart: measures itself, and shows that data are on their way or missing. */
export function ChartFrame({ height, label, source, isEmpty, isLoading, isSurelyEmpty = false, children }: Props) {
  const { t } = useTranslation();
  const [width, onLayout] = useMeasuredWidth();
  const isShown = width > 0 && !isEmpty && !isSurelyEmpty && !isLoading;
  const isOverdue = useLongWait(!isShown && !isLoading, source);
  return (
    <View role="img" aria-label={label} aria-busy={isLoading} onLayout={onLayout} style={{ alignSelf: 'stretch', height }}>
      {isShown ? (
        children(width)
      ) : (
        <View style={[StyleSheet.absoluteFill, { alignItems: 'center', justifyContent: 'center' }]}>
          {!isLoading && (isSurelyEmpty || isOverdue) ? (
            <Text kind="caption" tone="secondary">
              {t('stats.noData')}
            </Text>
          ) : (
            <CupertinoActivityIndicator />
          )}
        </View>
      )}
    </View>
  );
}

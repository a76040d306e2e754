import { isValidElement, type ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/lib/colors';
import { BackButton } from './BackButton';
import { Text } from './Text';

export { commonStyles } from './BackButton';

type Slot<Arguments> = ReactNode | ((given: Arguments) => ReactNode);

type HeaderOptions = {
  title?: string;
  headerTitle?: string | ((given: { children: string; tintColor: string }) => ReactNode);
  headerTintColor?: unknown;
  headerBackVisible?: boolean;
  headerTransparent?: boolean;
  headerStyle?: { height?: unknown };
  headerLeft?: (given: { canGoBack: boolean; tintColor: string }) => ReactNode;
  headerRight?: (given: { canGoBack: boolean; tintColor: string }) => ReactNode;
};

export type AppHeaderProps = {
  title?: string;
  titleSlot?: Slot<{ title: string; tintColor: string }>;
  titleAlign?: 'center' | 'start';
  tintColor?: string;
  backgroundColor?: string;
  showBack?: boolean;
  onBackPress?: () => void;
  rightSlot?: Slot<{ tintColor: string }>;
  options?: HeaderOptions;
  navigation?: { goBack: () => void };
  back?: unknown;
  route?: { name?: string };
};

/** Longer titles are set smaller, on two lines, rather than cut. */
const LONG_TITLE = 22;

const asText = (value: unknown) => (typeof value === 'string' ? value : null);

function fillSlot<Arguments>(slot: Slot<Arguments>, given: Arguments): ReactNode {
  return typeof slot === 'function' ? slot(given) : slot;
}

export function AppHeader({
  title,
  titleSlot,
  titleAlign = 'center',
  tintColor,
  backgroundColor,
  showBack,
  onBackPress,
  rightSlot,
  options = {},
  navigation,
  back,
  route,
}: AppHeaderProps) {
  const { top } = useSafeAreaInsets();
  const tint = tintColor ?? asText(options.headerTintColor) ?? colors.text;
  const isBackShown = showBack ?? (options.headerBackVisible !== false && (back == null || Boolean(back)));
  const text = asText(title) ?? asText(options.headerTitle) ?? asText(options.title) ?? route?.name ?? '';
  const height = typeof options.headerStyle?.height === 'number' ? options.headerStyle.height : 50;
  const goBack = onBackPress ?? (navigation && (() => navigation.goBack()));
  const isCentred = titleAlign === 'center';

  const right = rightSlot !== undefined ? fillSlot(rightSlot, { tintColor: tint }) : options.headerRight?.({ canGoBack: isBackShown, tintColor: tint });

  const titleElement =
    titleSlot !== undefined ? (
      fillSlot(titleSlot, { title: text, tintColor: tint })
    ) : typeof options.headerTitle === 'function' ? (
      options.headerTitle({ children: text, tintColor: tint })
    ) : text ? (
      <Text
        role="heading"
        aria-level={1}
        kind={text.length > LONG_TITLE ? 'body' : 'title'}
        strong
        textAlign={isCentred ? 'center' : 'left'}
        color={tint}
        numberOfLines={2}
      >
        {text}
      </Text>
    ) : null;

  return (
    <View
      style={[
        { minHeight: top + height, paddingTop: top, paddingHorizontal: 12, flexDirection: 'row', alignItems: 'center', backgroundColor },
        options.headerTransparent ? { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 10, backgroundColor: 'transparent' } : null,
      ]}
    >
      <View style={{ width: isBackShown || isCentred ? 40 : 0, alignItems: 'flex-start' }}>
        {isBackShown && (options.headerLeft?.({ canGoBack: true, tintColor: tint }) ?? <BackButton onPress={goBack} color={tint} />)}
      </View>
      <View style={{ flex: 1, paddingHorizontal: 8, alignItems: isCentred ? 'center' : 'flex-start' }}>{titleElement}</View>
      <View style={{ width: 40, alignItems: 'flex-end' }}>{isValidElement(right) || typeof right === 'string' ? right : null}</View>
    </View>
  );
}

/** The fill behind a header that the navigator itself draws. */
export function HeaderBackground({ color = colors.page }: { color?: string }) {
  return <View pointerEvents="none" style={{ flex: 1, backgroundColor: color }} />;
}

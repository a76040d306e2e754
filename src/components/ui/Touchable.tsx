import { type ReactNode } from 'react';
import { Pressable, View, type AccessibilityRole, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';
import { useOwnTap } from '@/hooks/useOwnTap';

const TOUCH_SIZE = 44;

type Props = Omit<PressableProps, 'role' | 'style' | 'children' | 'disabled' | 'onPress' | 'hitSlop'> & {
  onPress?: () => void;
  /** Its name for the accessibility services, with the figures that it shows; needed unless its text says everything. */
  label?: string;
  role?: PressableProps['role'];
  accessibilityRole?: AccessibilityRole;
  /** A choice that can be on or off. */
  'aria-pressed'?: boolean;
  disabled?: boolean;
  /** Work that the press began is still running. */
  busy?: boolean;
  /** The size of its drawing where that is below 44 points: the touch area reaches beyond it. */
  size?: number | { width: number; height: number };
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

function getSlop(size: Props['size']) {
  if (size === undefined) return undefined;
  const { width, height } = typeof size === 'number' ? { width: size, height: size } : size;
  const reach = (length: number) => Math.max(0, Math.ceil((TOUCH_SIZE - length) / 2));
  const [x, y] = [reach(width), reach(height)];
  return { left: x, right: x, top: y, bottom: y };
}

/** Whatever is pressed: it answers at once, is large enough for a finger, and has a role and a name. */
export function Touchable({ onPress, label, role = 'button', disabled = false, busy = false, size, style, children, ...rest }: Props) {
  const isOff = disabled || busy;
  const slop = getSlop(size);
  const press = useOwnTap(label, onPress);
  return (
    <Pressable
      {...rest}
      // What browsers call pressed is selected on the phone.
      accessibilityState={rest['aria-pressed'] === undefined ? undefined : { selected: Boolean(rest['aria-pressed']) }}
      role={role}
      aria-label={label}
      aria-disabled={isOff}
      aria-busy={busy || undefined}
      disabled={isOff}
      hitSlop={slop}
      onPress={press}
      style={({ pressed }) => [
        size === undefined && { minWidth: TOUCH_SIZE, minHeight: TOUCH_SIZE, justifyContent: 'center' },
        style,
        { opacity: disabled ? 0.45 : pressed ? 0.65 : 1 },
      ]}
    >
      {/* Browsers know no touch area beyond an element, but that of its parts counts. */}
      {slop && <View style={{ position: 'absolute', left: -slop.left, right: -slop.right, top: -slop.top, bottom: -slop.bottom }} />}
      {children}
    </Pressable>
  );
}

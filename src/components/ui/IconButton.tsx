import { Pressable } from 'react-native';
import { Icon, type IconName } from './Icon';

const TOUCH_SIZE = 44;

type Props = {
  icon: IconName;
  /** Its name for the accessibility services. */
  label: string;
  onPress: () => void;
  size?: number;
  color?: string;
  disabled?: boolean;
};

/** A pictogram to press. It takes the room of its drawing; the touch area reaches beyond it. */
export function IconButton({ icon, label, onPress, size = 24, color, disabled = false }: Props) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => ({
        width: TOUCH_SIZE,
        height: TOUCH_SIZE,
        margin: (size - TOUCH_SIZE) / 2,
        alignItems: 'center',
        justifyContent: 'center',
        opacity: disabled ? 0.4 : pressed ? 0.6 : 1,
      })}
    >
      <Icon name={icon} size={size} color={color} />
    </Pressable>
  );
}

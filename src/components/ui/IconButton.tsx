import { Icon, type IconName } from './Icon';
import { Touchable } from './Touchable';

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
export function IconButton({ icon, label, onPress, size = 24, color, disabled }: Props) {
  return (
    <Touchable label={label} size={size} disabled={disabled} onPress={onPress}>
      <Icon name={icon} size={size} color={color} />
    </Touchable>
  );
}

import { Switch as PlatformSwitch } from 'react-native';
import { useTheme } from '@tamagui/core';

type Props = { value: boolean; onChange: (value: boolean) => void; label: string; disabled?: boolean };

export function Switch({ value, onChange, label, disabled = false }: Props) {
  const theme = useTheme();
  const on = theme.systemBlue.get();
  const off = theme.engineerUncompletedLine.get();
  return (
    <PlatformSwitch
      aria-label={label}
      value={value}
      onValueChange={onChange}
      disabled={disabled}
      trackColor={{ false: off, true: on }}
      thumbColor="#FFFFFF"
      // The browser's switch takes its own colour for the on state's thumb.
      {...{ activeThumbColor: '#FFFFFF' }}
      style={{ opacity: disabled ? 0.5 : 1 }}
    />
  );
}

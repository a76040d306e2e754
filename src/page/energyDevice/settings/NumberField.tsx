/*
 * Lets the user type a numeric setting. The text stays a string on its way to the form and back,
 * so unfinished input such as "-" or an empty box is kept as typed; judging it is left to the
 * form, which passes the problem in. Only whether the box has focus is kept here, and it decides
 * when that problem is shown.
 */
import { useRef, useState } from 'react';
import { Pressable, TextInput } from 'react-native';
import { useTheme } from '@tamagui/core';
import { DEVICE_V2_INNER_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { fontFamily } from '@/components/ui/fontFamily';
import { Icon } from '@/components/ui/Icon';
import { MAX_LETTER_SCALE } from '@/components/ui/letterScale';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { withDecimalPoint } from '@/lib/text';
import { FieldCard, type FieldProps } from './FieldCard';
import { getKeyboardType, hasDecimals } from './fieldRules';

export function NumberField({ field, text, onChange, problem, isOnline, valueWidth }: FieldProps) {
  const theme = useTheme();
  // The box around the input passes its presses on through this ref, so a tap on the unit or the
  // pencil starts typing as well. The box itself is kept out of the tab order and isn't an
  // accessibility element, which leaves the input as the one stop.
  const input = useRef<TextInput>(null);
  // Holds back the message and the red border until the input loses focus. aria-invalid doesn't
  // wait for that and follows the problem at once.
  const [isTyping, setTyping] = useState(false);
  return (
    // Half a number is not wrong yet.
    <FieldCard field={field} problem={isTyping ? '' : problem} isOnline={isOnline}>
      <Pressable
        accessible={false}
        tabIndex={-1}
        disabled={!isOnline}
        onPress={() => input.current?.focus()}
        style={{
          width: valueWidth + 24,
          flexDirection: 'row',
          alignItems: 'center',
          gap: 6,
          paddingHorizontal: 10,
          borderRadius: 10,
          borderWidth: 1,
          borderColor: problem && !isTyping ? colors.bad : isTyping ? colors.accent : colors.line,
          backgroundColor: DEVICE_V2_INNER_SURFACE_BG,
        }}
      >
        <TextInput
          maxFontSizeMultiplier={MAX_LETTER_SCALE}
          ref={input}
          value={text}
          // Where there are no decimals, a comma parts the thousands: 8,000 is not 8.
          onChangeText={(typed) => onChange((hasDecimals(field) ? withDecimalPoint(typed) : typed).trim())}
          editable={isOnline}
          keyboardType={getKeyboardType(field)}
          aria-label={field.label}
          aria-invalid={problem !== ''}
          onFocus={() => setTyping(true)}
          onBlur={() => setTyping(false)}
          style={{
            flex: 1,
            minWidth: 0,
            minHeight: 44,
            paddingVertical: 0,
            textAlign: 'right',
            color: theme.label.get(),
            fontFamily: fontFamily.regular,
            fontSize: 16,
            outlineWidth: 0,
            outlineStyle: 'solid',
          }}
        />
        {field.unit !== '' && (
          <Text kind="label" tone="secondary">
            {field.unit}
          </Text>
        )}
        <Icon name="pencil" size={14} color={colors.quiet} />
      </Pressable>
    </FieldCard>
  );
}

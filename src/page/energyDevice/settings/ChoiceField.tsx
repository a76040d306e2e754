/*
 * Lets the user set a field by picking one of its options from a popover. The form holds the value
 * as text and passes it in; the trigger shows it in readable form, and a pick goes back through
 * onChange, after which the popover closes. Nothing is stored here, so the marked option follows
 * the form's text, also after a reset.
 */
import { ScrollView, View } from 'react-native';
import { DEVICE_V2_INNER_SURFACE_BG, DEVICE_V2_PANEL_BG } from '@/components/devicePage/deviceColors';
import { Icon } from '@/components/ui/Icon';
import { Popover } from '@/components/ui/Popover';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { FieldCard, type FieldProps } from './FieldCard';
import { getOptionsWidth, getShownText } from './fieldRules';

export function ChoiceField({ field, text, onChange, problem, isOnline, valueWidth }: FieldProps) {
  // Used for the trigger and for its spoken label, so both name the same choice. The label is
  // trimmed because a field without a unit would leave a space at its end.
  const shown = getShownText(field, text);
  // While the device is offline the trigger is disabled, so the options can't be opened.
  // valueWidth is shared by all fields of the form, which keeps their boxes in line.
  return (
    <FieldCard field={field} problem={problem} isOnline={isOnline}>
      <Popover
        label={field.label}
        role="radiogroup"
        trigger={({ open, isOpen }) => (
          <Touchable
            label={`${field.label}, ${shown} ${field.unit}`.trim()}
            aria-expanded={isOpen}
            disabled={!isOnline}
            onPress={open}
            style={{
              width: valueWidth + 24,
              flexDirection: 'row',
              alignItems: 'center',
              gap: 6,
              paddingHorizontal: 10,
              borderRadius: 10,
              borderWidth: 1,
              borderColor: colors.line,
              backgroundColor: DEVICE_V2_INNER_SURFACE_BG,
            }}
          >
            <Text flex={1} numberOfLines={2} textAlign="right">
              {shown}
            </Text>
            {field.unit !== '' && (
              <Text kind="label" tone="secondary">
                {field.unit}
              </Text>
            )}
            <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={18} color={colors.quiet} />
          </Touchable>
        )}
        panelStyle={{ width: getOptionsWidth(field) + 16, borderRadius: 12, borderWidth: 1, borderColor: colors.raised, backgroundColor: DEVICE_V2_PANEL_BG }}
      >
        {(close) => (
          <ScrollView style={{ maxHeight: 320 }}>
            <View style={{ padding: 6, gap: 2 }}>
              {field.options?.map(({ label, value }, index) => {
                // The form keeps texts, so an option whose value is the number 1 has to become "1"
                // before it can match. A text that fits no option leaves all of them unmarked.
                const isChosen = String(value) === text;
                return (
                  <Touchable
                    key={index}
                    role="radio"
                    aria-checked={isChosen}
                    onPress={() => {
                      // Turned into text again, so that the form can compare it with the stored
                      // text. Picking the marked option once more hands over the same text.
                      onChange(String(value));
                      close();
                    }}
                    style={{ paddingHorizontal: 10, borderRadius: 8, backgroundColor: isChosen ? colors.raised : 'transparent' }}
                  >
                    <Text kind="label" strong={isChosen}>
                      {label}
                    </Text>
                  </Touchable>
                );
              })}
            </View>
          </ScrollView>
        )}
      </Popover>
    </FieldCard>
  );
}

/*
 * Draws a row with the chosen weekdays and a sheet with a checkbox for each day. It keeps no
 * state: the open flag, the ticks and the texts come in as props, and every press goes back out
 * through a callback.
 */
import { View } from 'react-native';
import { AppSheet } from '@/components/ui/AppSheet';
import { Checkbox } from '@/components/ui/Checkbox';
import { ListRow } from '@/components/ui/ListRow';
import { Section } from '@/components/ui/Section';
import { TextLink } from '@/components/ui/TextLink';

/** A day of the week: its number, Monday 1, and its name. */
export type WeekdayOption = { key: number; label: string };

type Props = {
  title: string;
  /**
   * Shown as it is; the owner joins the day names and supplies a placeholder when there are none.
   */
  repeatText: string;
  weekOptions: WeekdayOption[];
  /**
   * The ticks of the open sheet, as keys of `weekOptions`. They are a draft and may differ from
   * the days in `repeatText`.
   */
  tempSelectedDays: number[];
  repeatSheetOpen: boolean;
  cancelText: string;
  confirmText: string;
  onOpenRepeatSheet: () => void;
  onCancelRepeat: () => void;
  /**
   * Carries no days, since the owner holds the draft. The sheet stays open until the owner turns
   * `repeatSheetOpen` off, which leaves time for a save.
   */
  onConfirmRepeat: () => void;
  onToggleTempDay: (key: number) => void;
  /**
   * Reports when the sheet opens or closes by itself, as opposed to the cancel link; the owner has
   * to follow it.
   */
  onRepeatSheetOpenChange: (isOpen: boolean) => void;
};

/** The weekdays on which a strategy repeats, and the sheet that changes them. Its owner holds the choice. */
export function RepeatWeeklySection(props: Props) {
  const { title, repeatText, weekOptions, tempSelectedDays, repeatSheetOpen } = props;
  return (
    <>
      <Section title={title}>
        <ListRow title={repeatText} onPress={props.onOpenRepeatSheet} />
      </Section>
      <AppSheet open={repeatSheetOpen} onOpenChange={props.onRepeatSheetOpenChange} label={title}>
        <AppSheet.Frame style={{ gap: 8 }}>
          <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
            <TextLink label={props.cancelText} onPress={props.onCancelRepeat} />
            <TextLink label={props.confirmText} onPress={props.onConfirmRepeat} />
          </View>
          {weekOptions.map(({ key, label }) => (
            <Checkbox key={key} label={label} checked={tempSelectedDays.includes(key)} onChange={() => props.onToggleTempDay(key)} />
          ))}
        </AppSheet.Frame>
      </AppSheet>
    </>
  );
}

/*
 * Offers two dialogs for choosing one option, run mode and strategy, on top of one generic
 * SelectModal. The wrappers supply the title, how to read an option's value and how to name it;
 * the shared part handles the list, the loading state and cancelling. The dialog holds no state:
 * the parent owns visibility and the chosen value, and learns of a choice through onSelect.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AppModal } from '@/components/ui/AppModal';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';

/**
 * The code is the React key and so must be unique within the options. It takes no part in deciding
 * which option is chosen.
 */
type Option = { code: string | number; label?: string };

type Props<Choice extends Option> = {
  visible: boolean;
  /**
   * Compared with what valueOf returns, not with the code; null, undefined or an unlisted value
   * leaves every option unchecked.
   */
  value?: string | null;
  options: readonly Choice[];
  /** Nothing can be chosen meanwhile. */
  loading?: boolean;
  onClose: () => void;
  /**
   * Receives the whole option, with the fields of its own type. Pressing doesn't call onClose, so
   * closing after a choice is up to the parent.
   */
  onSelect: (option: Choice) => void;
};

/**
 * What differs between the dialogs. Both functions get an option: valueOf gives the string to
 * compare with value, nameOf the translated name for options without a label.
 */
type Look<Choice> = { title: string; valueOf: (option: Choice) => string; nameOf: (option: Choice) => string };

/**
 * The spinner replaces the list only while loading with no options yet. If options are already
 * there they stay visible but disabled, so the dialog keeps its content during a later load. The
 * rest parameter gathers title, valueOf and nameOf into look.
 */
function SelectModal<Choice extends Option>({ visible, value, options, loading = false, onClose, onSelect, ...look }: Props<Choice> & Look<Choice>) {
  const { t } = useTranslation();
  return (
    <AppModal open={visible} onRequestClose={onClose} contentStyle={{ maxWidth: 360, gap: 12 }}>
      <DialogTitle>{look.title}</DialogTitle>
      {loading && options.length === 0 ? (
        <View role="status" aria-label={t('common.loading')} style={{ height: 96, alignItems: 'center', justifyContent: 'center' }}>
          <CupertinoActivityIndicator size="large" />
        </View>
      ) : (
        <View role="radiogroup" aria-label={look.title}>
          {options.map((option) => {
            // Drives the radio state, background, bold text and check mark together, so they can't
            // disagree.
            const isChosen = look.valueOf(option) === value;
            return (
              <Touchable
                key={option.code}
                role="radio"
                aria-checked={isChosen}
                disabled={loading}
                onPress={() => onSelect(option)}
                style={{
                  minHeight: 48,
                  flexDirection: 'row',
                  alignItems: 'center',
                  justifyContent: 'space-between',
                  gap: 12,
                  paddingHorizontal: 12,
                  borderRadius: 12,
                  backgroundColor: isChosen ? colors.raised : 'transparent',
                }}
              >
                <Text strong={isChosen} flex={1}>
                  {option.label || look.nameOf(option)}
                </Text>
                {isChosen && <Icon name="check-circle" size={22} color="#238FE5" />}
              </Touchable>
            );
          })}
        </View>
      )}
      <Button kind="outline" label={t('common.cancel')} disabled={loading} onPress={onClose} />
    </AppModal>
  );
}

/** Whether the panel decides by itself. */
export function RunModeSelectModal(props: Props<Option & { mode: string }>) {
  const { t } = useTranslation();
  // The mode doubles as the last part of the translation key, so a mode without an entry there
  // needs a label on its option.
  const look = { title: t('device-v2.smartPanel.modeDialog.runModeTitle'), nameOf: ({ mode }: { mode: string }) => t(`device-v2.smartPanel.runMode.${mode}`) };
  return <SelectModal {...props} {...look} valueOf={({ mode }) => mode} />;
}

/** The strategy that the panel follows. */
export function StrategySelectModal(props: Props<Option & { strategy: string }>) {
  const { t } = useTranslation();
  // Passed after the spread props, like the two functions below, so the strategy dialog's own
  // values prevail over anything of the same name in props.
  const title = t('device-v2.smartPanel.modeDialog.runStatusTitle');
  return (
    <SelectModal {...props} title={title} valueOf={({ strategy }) => strategy} nameOf={({ strategy }) => t(`device-v2.smartPanel.strategy.${strategy}`)} />
  );
}

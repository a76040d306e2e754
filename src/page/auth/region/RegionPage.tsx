import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { CloseButton } from '@/components/ui/CloseButton';
import { Icon } from '@/components/ui/Icon';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { leaveOr } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { toLanguageCode } from '@/i18n/languages';
import { colors } from '@/lib/colors';
import { ensureApiBaseUrlReady, getApiBaseUrl, SERVER_AREA_LIST, setUserApiBaseUrl } from '@/services/serverArea';
import { getLanguageOptions, getRegionOptions } from './regionViewModel';

function OptionRow({ label, selected, isLast, onPress }: { label: string; selected: boolean; isLast: boolean; onPress: () => void }) {
  return (
    <Touchable
      role="radio"
      aria-checked={selected}
      label={label}
      onPress={onPress}
      style={{
        minHeight: 52,
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        marginHorizontal: 16,
        borderBottomWidth: isLast ? 0 : 1,
        borderBottomColor: colors.line,
      }}
    >
      <Text>{label}</Text>
      {selected && <Icon name="check" size={22} color={colors.accent} />}
    </Touchable>
  );
}

function OptionGroup({ title, options }: { title: string; options: { key: string; label: string; selected: boolean; onPress: () => void }[] }) {
  return (
    <View style={{ gap: 8 }}>
      <Text kind="label" tone="secondary" paddingHorizontal={4}>
        {title}
      </Text>
      <View role="radiogroup" aria-label={title} style={{ borderRadius: 16, backgroundColor: colors.card }}>
        {options.map(({ key, ...option }, index) => (
          <OptionRow key={key} {...option} isLast={index === options.length - 1} />
        ))}
      </View>
    </View>
  );
}

const exitPage = leaveOr('/page/auth/login');

/** The server area and the language, chosen before signing in. */
export function RegionPage() {
  const { t, i18n } = useTranslation();
  const [chosenDomain, setChosenDomain] = useState(getApiBaseUrl);

  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      void ensureApiBaseUrlReady().then(() => isFocused && setChosenDomain(getApiBaseUrl()));
      return () => {
        isFocused = false;
      };
    }, []),
  );

  const { run: saveSelection, isBusy: isSaving } = useAction(() => setUserApiBaseUrl(chosenDomain), { onDone: exitPage });

  return (
    <Screen
      title={t('regionLanguage.title')}
      options={{ headerLeft: () => <CloseButton onPress={exitPage} /> }}
      footer={<Button label={t(isSaving ? 'regionLanguage.saving' : 'common.save')} busy={isSaving} onPress={() => void saveSelection()} />}
    >
      <OptionGroup
        title={t('user.region')}
        options={getRegionOptions(SERVER_AREA_LIST, chosenDomain, (code) => t(`regions.${code}`, code)).map(({ domain, ...option }) => ({
          ...option,
          key: domain,
          onPress: () => setChosenDomain(domain),
        }))}
      />
      <OptionGroup
        title={t('user.language')}
        options={getLanguageOptions(toLanguageCode(i18n.language), (code) => t(`languages.${code}`, code)).map(({ code, ...option }) => ({
          ...option,
          key: code,
          onPress: () => void i18n.changeLanguage(code),
        }))}
      />
    </Screen>
  );
}

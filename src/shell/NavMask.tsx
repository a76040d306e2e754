import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@tamagui/core';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Text } from '@/components/ui/Text';
import { onSignOut } from '@/stores/auth';
import { onAppEvent, type NavMaskOptions } from '@/stores/events';

/** Covers the window and takes every touch while work blocks the app. */
export function NavMask() {
  const { t } = useTranslation();
  const theme = useTheme();
  const [mask, setMask] = useState<NavMaskOptions | null>(null);

  useEffect(() => {
    const stopShow = onAppEvent('nav_mask_show', (options) => setMask({ ...options }));
    const stopHide = onAppEvent('nav_mask_hide', () => setMask(null));
    const stopAtSignOut = onSignOut(() => setMask(null));
    return () => {
      stopShow();
      stopHide();
      stopAtSignOut();
    };
  }, []);

  useEffect(() => {
    const limit = Number(mask?.maxMs);
    if (!Number.isFinite(limit) || limit <= 0) return undefined;
    const timer = setTimeout(() => setMask(null), limit);
    return () => clearTimeout(timer);
  }, [mask]);

  if (!mask) return null;
  const spinner = mask.spinnerColor?.trim() || '$blue10';
  const color = spinner.startsWith('$') ? (theme as unknown as Record<string, { get(): string } | undefined>)[spinner.slice(1)]?.get() : spinner;
  return (
    <View
      role="status"
      style={[
        StyleSheet.absoluteFill,
        { zIndex: 800, alignItems: 'center', justifyContent: 'center', gap: 12, backgroundColor: mask.backgroundColor?.trim() || '#1f1f22ff' },
      ]}
    >
      <CupertinoActivityIndicator size="large" color={color} />
      <Text kind="label">{t('common.loading')}</Text>
    </View>
  );
}

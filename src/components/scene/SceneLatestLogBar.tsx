/*
 * Shows one scene run as a row with its time, name and outcome, and lists the run's steps below
 * while it is unfolded. The caller supplies the run and the site's time zone; the bar's own state
 * is just the key of the run that is open. Key, label, time and steps are worked out again from
 * the run at each render, so a new run shows without any syncing.
 */
import { useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import type { Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { buildSceneLogChildItems, getRunKey, getRunLabel, getRunTime, type SceneLatestLog } from '@/models/scenes/sceneRuns';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { SceneLogChildRow } from './SceneLogChildRow';

const line = { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12, paddingVertical: 8 } as const;

/** Pressed only where it unfolds. */
function Line({ isOpen, onPress, children }: { isOpen?: boolean; onPress: () => void; children: ReactNode }) {
  // The check is against `undefined` and not for a falsy value, because `false` means closed but
  // still pressable.
  if (isOpen === undefined) return <View style={line}>{children}</View>;
  return (
    <Touchable aria-expanded={isOpen} onPress={onPress} style={line}>
      {children}
    </Touchable>
  );
}

type Props = { log: SceneLatestLog | null; expandable?: boolean; siteTimezone?: Zone; marginTop?: number };

/** The latest run of a scene in one line; a tap unfolds its steps. */
export function SceneLatestLogBar({ log, expandable = true, siteTimezone, marginTop = 10 }: Props) {
  const { t } = useTranslation();
  // Holding the run's key instead of a flag folds the bar by itself when a run with another key
  // comes in.
  const [openKey, setOpenKey] = useState<string | null>(null);
  // This return has to stay below the hooks, which must run in the same order whether or not there
  // is a run.
  if (!log) return null;

  const key = getRunKey(log);
  const isOpen = expandable && openKey === key;
  const name = toText(log.sceneNameSnapshot) || '--';
  const label = getRunLabel(log.executeStatus);
  const time = getRunTime(log, siteTimezone);
  // The steps are built just while they are on view.
  const steps = isOpen ? buildSceneLogChildItems(log.sceneExecuteLogDetailRespDTOs, siteTimezone) : [];
  return (
    <View style={{ marginTop, borderRadius: 12, backgroundColor: 'rgba(255,255,255,0.05)' }}>
      <Line isOpen={expandable ? isOpen : undefined} onPress={() => setOpenKey(isOpen ? null : key)}>
        <Icon name="clock-outline" size={16} color={colors.quiet} />
        <Text kind="label" flex={1} color="#D5DBE4">
          {time ? (
            <Text kind="label" figures color={colors.quiet}>
              {`${time} `}
            </Text>
          ) : null}
          {label ? t('scene.latestLogText', { name, status: t(label) }) : name}
        </Text>
        {expandable && <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={18} color={colors.quiet} />}
      </Line>
      {isOpen && (
        <View style={{ gap: 8, padding: 12, paddingTop: 4 }}>
          {steps.map((item) => (
            <SceneLogChildRow key={item.id} item={item} />
          ))}
          {steps.length === 0 && (
            <Text kind="label" tone="secondary" textAlign="center">
              {t('scene.noExecuteDetails')}
            </Text>
          )}
        </View>
      )}
    </View>
  );
}

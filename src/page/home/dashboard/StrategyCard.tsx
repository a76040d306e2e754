/*
 * Shows the name and description of the current working mode, with buttons to switch it and, for
 * an enabled schedule, to see its details. The name and code arrive in `workMode`, apart from the
 * strategy's reading, so a name can be shown before that reading is there. Both buttons hand the
 * mode's code to the page they open.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { useDebounced } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { toText } from '@/lib/text';
import type { VendorStrategy } from '@/services/api/strategy';
import { AwaitedText } from '../AwaitedText';
import type { Reading } from './figures';
import { isScheduleEnabled } from './useDashboard';

/**
 * `workMode` holds empty text, not undefined, for what is unknown; the tests below rely on that.
 */
type Props = { workMode: { name: string; code: string }; strategy: Reading<VendorStrategy> };

/** Two of them share a line where their texts fit. */
const button = { flexGrow: 1, paddingHorizontal: 8 };

/** The rule that the home's inverter follows now. */
export function StrategyCard({ workMode, strategy }: Props) {
  const { t } = useTranslation();
  const navigate = useDebounced();
  // The pages take the code under another name, `strategyMode`.
  const open = (pathname: '/page/vendors/workMode' | '/page/vendors/FOX/schedule-config') => navigate({ pathname, params: { strategyMode: workMode.code } });
  // Empty text leaves the whole line out, so no blank row remains under the name.
  const description = toText(strategy.data?.strategyModeDesc);
  // A known name wins over the loading state, so a later reading doesn't replace it with the
  // placeholder. The placeholder needs both a missing name and a running load; once the reading
  // has failed or come without a name, the empty text stands there. The pill for a running mode
  // also needs a name, so it never stands beside the empty text.
  return (
    <Card style={{ gap: 12 }}>
      <Text strong>{t('home.currentStrategy')}</Text>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <View style={{ width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(22,225,160,0.14)' }}>
          <Icon name="leaf" color="#16E1A0" />
        </View>
        <View style={{ flex: 1 }}>
          {!workMode.name && strategy.state === 'loading' ? (
            <AwaitedText width={96} height={16} />
          ) : (
            <Text strong numberOfLines={1}>
              {workMode.name || DEVICE_EMPTY_TEXT}
            </Text>
          )}
          {description ? (
            <Text kind="caption" tone="secondary">
              {description}
            </Text>
          ) : null}
        </View>
        {workMode.name ? <StatusPill text={t('home.running')} color={colors.good} /> : null}
      </View>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
        <Button kind="secondary" icon="sync" label={t('home.switchStrategy')} onPress={() => open('/page/vendors/workMode')} style={button} />
        {isScheduleEnabled(strategy.data) && (
          <Button
            kind="secondary"
            icon="file-document-outline"
            label={t('home.viewDetails')}
            onPress={() => open('/page/vendors/FOX/schedule-config')}
            style={button}
          />
        )}
      </View>
    </Card>
  );
}

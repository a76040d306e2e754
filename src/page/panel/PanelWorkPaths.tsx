/*
 * Lists the panel's contactors with their states, under a heading that counts how many are closed.
 * The rows are built first from a fixed list of codes, and both the count and the list are taken
 * from them.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { findContact, getContactState, PANEL_CONTACT_CODES } from '@/models/panel/panel';
import { ContactRow } from './ContactRow';
import type { PanelLive } from './PanelCircuit';

/** The state of each contactor. */
export function PanelWorkPaths({ contacts, canDisplayData }: PanelLive) {
  const { t } = useTranslation();
  // Going through the codes and not the data keeps the order fixed and gives a row even to a
  // contactor the data lacks. Offline, every state is unknown whatever the last data said.
  const rows = PANEL_CONTACT_CODES.map((code) => {
    const contact = findContact(contacts.data, code);
    return { code, contact, state: canDisplayData ? getContactState(contact) : 'unknown' } as const;
  });
  // A single unknown state withholds the count, as a partial one would look complete. Three closed
  // out of four known reads 3/4; with one unknown, the empty text takes the place of the 3.
  const isKnown = rows.every(({ state }) => state !== 'unknown');
  const closed = isKnown ? rows.filter(({ state }) => state === 'closed').length : DEVICE_EMPTY_TEXT;
  return (
    <View style={{ gap: 12 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <Text role="heading" aria-level={2} strong flex={1}>
          {t('device-v2.smartPanel.current.workPaths')}
        </Text>
        <Text kind="label" figures tone="secondary">
          {t('device-v2.smartPanel.current.connectedSummary', { count: `${closed}/${rows.length}` as unknown as number })}
        </Text>
      </View>
      <PanelRequestState query={contacts}>
        <View style={{ gap: 8 }}>
          {rows.map(({ code, contact, state }) => (
            <ContactRow key={code} code={code} name={contact?.diName} state={state} stateName={contact?.diStausName} />
          ))}
        </View>
      </PanelRequestState>
    </View>
  );
}

import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon, type IconName } from '@/components/ui/Icon';
import { SwipeRow } from '@/components/ui/SwipeRow';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { getMemberName, getRoleText, type MemberAction } from '@/models/members/memberRules';
import type { SiteMember } from '@/services/api/family';

const looks: Record<MemberAction, { label: string; icon: IconName; bg: string }> = {
  promote: { label: 'staff.setAsOwner', icon: 'star-outline', bg: '#654AE2' },
  demote: { label: 'staff.setAsUser', icon: 'account-group', bg: '#2563eb' },
  remove: { label: 'common.delete', icon: 'delete-outline', bg: '#E2445C' },
};

type Props = {
  member: SiteMember;
  rowId: string;
  openedId: string | null;
  setOpenedId: (rowId: string | null) => void;
  actions: MemberAction[];
  onAction: (action: MemberAction) => void;
};

/** A member with the role; a swipe to the left reveals what the viewer may change. */
export function MemberRow({ member, actions, onAction, ...row }: Props) {
  const { t } = useTranslation();
  const buttons = actions.map((action) => {
    const { label, icon, bg } = looks[action];
    return { text: t(label), bg, icon: <Icon name={icon} size={22} />, onPress: () => onAction(action) };
  });
  return (
    <SwipeRow {...row} name={getMemberName(member)} actions={buttons} actionWidth={90} nativeLike>
      <View
        style={{
          minHeight: 60,
          flexDirection: 'row',
          alignItems: 'center',
          gap: 12,
          paddingHorizontal: 16,
          borderRadius: 16,
          backgroundColor: colors.card,
        }}
      >
        <Icon name="account-group-outline" size={24} color={colors.pictogram} />
        <Text flex={1} numberOfLines={1}>
          {getMemberName(member)}
        </Text>
        <Text kind="label" tone="accent">
          {getRoleText(member)}
        </Text>
      </View>
    </SwipeRow>
  );
}

import { router } from 'expo-router';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { ActionSheet } from '@/components/ui/ActionSheet';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { ListRow } from '@/components/ui/ListRow';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';
import { Touchable } from '@/components/ui/Touchable';
import { useAction } from '@/hooks/useAction';
import { useEncryption } from '@/hooks/useEncryption';
import { colors } from '@/lib/colors';
import { pickPictures, PictureAccessDenied, type PickedPicture, type PickOptions } from '@/platform/pictures';
import { changeAvatar, signOut } from '@/queries/account';
import { useAccountProfile } from '@/queries/profile';
import { AUTH_TYPE } from '@/services/serverArea';
import { MissingKeys } from '@/services/serviceKey';
import { showAlert } from '@/stores/events';
import { showToast } from '@/stores/toast';
import { useAuthKind } from '@/stores/useAuthKind';
import { useUser } from '@/stores/useUser';
import { Avatar } from '../Avatar';
import { useLogoutAfterDismiss } from './useLogoutAfterDismiss';

export function AccountPage() {
  const { t } = useTranslation();
  const { user } = useUser();
  const authType = useAuthKind();
  const isOwner = authType === AUTH_TYPE.USER;
  const getEncryption = useEncryption();
  const [openSheet, setOpenSheet] = useState<'avatar' | 'logout' | null>(null);
  const [isLeaving, setLeaving] = useState(false);
  useAccountProfile();

  const { confirmLogout, onDismiss } = useLogoutAfterDismiss({
    dismiss: () => setOpenSheet(null),
    async logout() {
      setLeaving(true);
      await signOut().finally(() => setLeaving(false));
      showToast(t('user.loggedOut'), { duration: 1500 });
    },
    onError: () => showToast(t('forgot.failureTitle'), { type: 'error' }),
  });

  const chosenSource = useRef<PickOptions['source']>(undefined);
  const openAvatarSheet = () => {
    chosenSource.current = undefined;
    setOpenSheet('avatar');
  };
  const chooseSource = (source: PickOptions['source']) => () => {
    chosenSource.current = source;
    setOpenSheet(null);
  };

  const { run: upload, isBusy: isUploading } = useAction((picture: PickedPicture) => changeAvatar(getEncryption, picture), {
    idOf: ({ uri }) => uri,
    failureText: `${t('user.avatar')}: Update failed`,
    onDone: () => showAlert(t('common.editSuccess')),
    onFailure: (text, error) => showAlert(t('editPassword.failureTitle'), error instanceof MissingKeys ? t('common.encryptionFailed') : text),
  });

  /** The system's picker can't open over a sheet that is still closing. */
  async function pickAvatar() {
    const source = chosenSource.current;
    if (!source) return;
    try {
      const [picture] = await pickPictures({ source, quality: 0.7, what: 'avatar' });
      if (picture && user.userId) void upload(picture);
    } catch (error) {
      // Who has just refused the camera knows why there is no picture.
      if (!(error instanceof PictureAccessDenied)) showAlert(t('common.operationFailed'));
    }
  }

  const openPassword = () => router.push(isOwner ? '/page/user/account/editPassword' : '/page/user/account/engineerEditPassword');
  return (
    <Screen title={t('user.account')} footer={<Button kind="danger" label={t('user.logout')} busy={isLeaving} onPress={() => setOpenSheet('logout')} />}>
      <View style={{ alignItems: 'center', gap: 12, paddingVertical: 16 }}>
        <Touchable label={t('common.custom')} busy={isUploading} onPress={openAvatarSheet}>
          <Avatar uri={user.avatar} size={104} />
          {isUploading && (
            <View
              style={{
                position: 'absolute',
                width: 104,
                height: 104,
                borderRadius: 52,
                alignItems: 'center',
                justifyContent: 'center',
                backgroundColor: 'rgba(0,0,0,0.5)',
              }}
            >
              <CupertinoActivityIndicator size="large" color={colors.text} />
            </View>
          )}
        </Touchable>
        <Button kind="secondary" icon="account-edit-outline" label={t('common.custom')} disabled={isUploading} onPress={openAvatarSheet} />
      </View>
      <Section>
        <ListRow
          icon="account"
          title={t('user.userName')}
          value={user.username || '—'}
          onPress={isOwner ? () => router.push('/page/user/account/editUsername') : undefined}
        />
        <ListRow icon="lock-outline" title={t('editPassword.title')} onPress={openPassword} />
        {isOwner && (
          <ListRow
            icon="email-outline"
            title={t('user.email')}
            value={user.email || t('common.pleaseFillIn')}
            onPress={() => router.push('/page/user/account/editEmail')}
          />
        )}
      </Section>
      <ActionSheet
        open={openSheet === 'avatar'}
        onClose={() => setOpenSheet(null)}
        onAfterDismiss={() => void pickAvatar()}
        actions={[
          { label: t('common.takePhoto'), onPress: chooseSource('camera') },
          { label: t('common.chooseFromAlbum'), onPress: chooseSource('album') },
        ]}
      />
      <ActionSheet
        open={openSheet === 'logout'}
        onClose={() => setOpenSheet(null)}
        onAfterDismiss={() => void onDismiss()}
        actions={[{ label: t('user.logout'), danger: true, onPress: confirmLogout }]}
      />
    </Screen>
  );
}

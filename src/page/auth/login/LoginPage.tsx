import { useTranslation } from 'react-i18next';
import { KeyboardAvoidingView, ScrollView, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { Checkbox } from '@/components/ui/Checkbox';
import { Logo } from '@/components/ui/Logo';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { TextLink } from '@/components/ui/TextLink';
import { useDebounced } from '@/hooks/navigation';
import { AUTH_TYPE } from '@/services/serverArea';
import { AgreementRow } from '../AgreementRow';
import { getLoginRoleActions } from './loginRules';
import { LoginBackdrop } from './LoginBackdrop';
import { RegionChip } from './RegionChip';
import { RoleTabs } from './RoleTabs';
import { useLoginForm } from './useLoginForm';

export function LoginPage() {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const navigate = useDebounced();
  const login = useLoginForm();
  const { showForgotPassword, showStaticRegister, registerPath } = getLoginRoleActions(login.role);
  const isOwner = login.role === AUTH_TYPE.USER;
  // A place of its own for each phone: centred, the form would jump with every message under a field.
  const spaceAbove = Math.min(72, Math.max(0, (height - 640) / 4));

  return (
    <PageBackground>
      <LoginBackdrop />
      <KeyboardAvoidingView behavior="padding" style={{ flex: 1 }}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ flexGrow: 1, paddingTop: insets.top + 12, paddingBottom: insets.bottom + 24, paddingHorizontal: 16 }}
        >
          {/* A sign-in belongs to the area where it began. */}
          <RegionChip disabled={login.loading} />
          <View style={{ width: '100%', maxWidth: 520, alignSelf: 'center', paddingTop: spaceAbove, gap: 24 }}>
            <View style={{ gap: 12 }}>
              <Logo />
              <Text role="heading" aria-level={1} kind="display">
                Welcome To Lumora
              </Text>
            </View>

            <View
              style={{
                gap: 16,
                padding: 16,
                paddingTop: 8,
                borderRadius: 20,
                borderWidth: 1,
                borderColor: 'rgba(255,255,255,0.08)',
                backgroundColor: isOwner ? 'rgba(30,38,52,0.92)' : 'rgba(26,42,50,0.92)',
              }}
            >
              <RoleTabs selected={login.role} onSelect={(role) => void login.selectAuthType(role)} />
              <TextField
                icon="account"
                value={login.form.username}
                onChangeText={(text) => login.changeField('username', text)}
                placeholder={t(isOwner ? 'login.userAccountPlaceholder' : 'login.engineerAccountPlaceholder')}
                error={login.errors.username && t(login.errors.username)}
                keyboardType={isOwner ? 'email-address' : 'default'}
                autoComplete={isOwner ? 'email' : 'off'}
                verbatim
              />
              <TextField
                key={login.fillNumber}
                secure
                canShow={!login.isPasswordUntouched}
                icon="lock-outline"
                value={login.form.password}
                onChangeText={(text) => login.changeField('password', text)}
                placeholder={t('login.passwordPlaceholder')}
                error={login.errors.password && t(login.errors.password)}
                autoComplete="off"
                onSubmitEditing={() => login.canSubmit && void login.submit()}
              />
              <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', marginVertical: -8 }}>
                <Checkbox
                  checked={login.rememberPassword}
                  onChange={login.changeRememberPassword}
                  // A choice made during the attempt would come too late for it.
                  disabled={!login.form.password || login.loading}
                  label={t('login.rememberPassword')}
                />
                {showForgotPassword && <TextLink label={t('login.forgot')} onPress={() => navigate('/page/auth/forgot')} />}
              </View>
              <Button
                label={t(login.loading ? 'login.submitting' : 'login.submit')}
                busy={login.loading}
                disabled={!login.loading && !login.canSubmit}
                onPress={() => void login.submit()}
              />
              {showStaticRegister && registerPath && (
                <View style={{ alignItems: 'center', paddingVertical: 4 }}>
                  <TextLink label={t('login.register')} onPress={() => navigate(registerPath)} />
                </View>
              )}
            </View>
            <AgreementRow
              agree={login.agree}
              onChange={login.setAgree}
              isAwaited={login.isValid}
              onOpen={(text) => navigate(`/page/user/privacy/service-terms?from=login&tab=${text}`)}
            />
          </View>
        </ScrollView>
      </KeyboardAvoidingView>
    </PageBackground>
  );
}

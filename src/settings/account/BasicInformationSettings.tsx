import './account.css'
import { observer } from 'mobx-react-lite'
import { confirmSignOut } from '../../people/confirmSignOut.tsx'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { signOutUser, useSession } from '../../transport/session/auth.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'
import { AccountDeletionDialog } from './AccountDeletionDialog.tsx'
import { AvatarRow } from './AvatarRow.tsx'
import { ProfileForm } from './ProfileForm.tsx'
import { ReplayTour } from './ReplayTour.tsx'
import { SignInMethods } from './SignInMethods.tsx'
import { openTwoFactorDisableDialog } from './TwoFactorDisableDialog.tsx'
import { openTwoFactorEnableDialog } from './TwoFactorEnableDialog.tsx'

const WorkspaceManagement = onDemand(
  async () => (await import('../administration/WorkspaceManagement.tsx')).WorkspaceManagement,
)

async function signOut() {
  if (await confirmSignOut()) await signOutUser()
}

/** Profile, sign-in methods and account deletion. */
export const BasicInformationSettings = observer(function BasicInformationSettings() {
  const { t } = useTranslation()
  const { data: session, refetch } = useSession()
  const hasTwoFactor = Boolean(session?.user.twoFactorEnabled)

  return (
    <SettingsCard
      icon="tabler:settings"
      title={t('basic-information')}
      description={t('basic-information-description')}
    >
      <SettingsSection title={t('profile')} description={t('profile-setting-description')}>
        <AvatarRow />
        <ProfileForm />
      </SettingsSection>
      <SettingsSection title={t('account-security')} description={t('account-security-description')}>
        <SignInMethods />
      </SettingsSection>
      {RootStore.Get(UserStore).isSuperAdmin && <WorkspaceManagement />}
      <SettingsSection title={t('login-and-usage')} description={t('login-and-usage-description')}>
        <ReplayTour />
        <SettingsRow
          rightContent={
            <Switch
              label={t('two-factor-authentication')}
              hint={t('two-factor-authentication-description')}
              isOn={hasTwoFactor}
              onChange={(isOn) => {
                const open = isOn ? openTwoFactorEnableDialog : openTwoFactorDisableDialog
                open({ onChanged: refetch })
              }}
            />
          }
        />
      </SettingsSection>
      <SettingsSection title={t('danger-zone')} description={t('danger-zone-description')}>
        <SettingsRow
          leftContent={
            <SettingsRowLabel title={t('delete-account')} description={t('delete-account-description')} />
          }
          rightContent={
            <Button
              variant="danger"
              startContent={<Icon icon="tabler:trash" width={18} />}
              onClick={() =>
                DialogStandaloneStore.show({
                  title: t('delete-account'),
                  size: 'md',
                  mobileFluidSheet: true,
                  content: <AccountDeletionDialog />,
                })
              }
            >
              {t('delete-account')}
            </Button>
          }
        />
      </SettingsSection>
      <Button variant="ghost" className="self-start text-danger" onClick={() => void signOut()}>
        {t('logout')}
      </Button>
    </SettingsCard>
  )
})

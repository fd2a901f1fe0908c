import { useSearchParams } from 'react-router'
import { desktopShell } from '../../platform/desktopShell.ts'
import { phonePlatform } from '../../platform/phoneShell.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { providerRefusal } from '../../transport/session/providerRefusal.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { ChangePasswordForm } from './ChangePasswordForm.tsx'
import { ProviderRow } from './ProviderRow.tsx'
import { SetPasswordForm } from './SetPasswordForm.tsx'
import { Problem } from './useAttempt.tsx'
import { useSignInMethods } from './useSignInMethods.ts'

/** Password and sign-in providers. */
export function SignInMethods() {
  const { t } = useTranslation()
  const { hasFailed, providers, hasPassword, waysIn, refetch } = useSignInMethods()
  const [parameters] = useSearchParams()
  const refusal = parameters.get('error')
  // Native shells open the provider's page in the browser, which can't redirect back to the application.
  const canLink = !desktopShell() && !phonePlatform()

  const passwordTitle = t(hasPassword ? 'rest-user-password' : 'set-password')
  const openPasswordForm = () =>
    DialogStore.show({
      title: passwordTitle,
      content: hasPassword ? <ChangePasswordForm /> : <SetPasswordForm onSaved={refetch} />,
    })
  if (hasFailed) return <LoadFailure onRetry={refetch} />
  return (
    <>
      <SettingsRow
        leftContent={
          <SettingsRowLabel
            title={t('password')}
            description={t(hasPassword ? 'password-setting-description' : 'set-password-description')}
          />
        }
        rightContent={<Button onClick={openPasswordForm}>{passwordTitle}</Button>}
      />
      {refusal && <SettingsRow rightContent={<Problem text={t(providerRefusal(refusal))} />} />}
      {providers
        .filter(({ linkId }) => linkId || canLink)
        .map((provider) => (
          <ProviderRow
            key={provider.id}
            provider={provider}
            canUnlink={waysIn > (provider.isFormer ? 0 : 1)}
            onChanged={refetch}
          />
        ))}
    </>
  )
}

import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { formatList } from '../../texts/formatList.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { event } from '../../transport/event.ts'
import { authClient } from '../../transport/session/auth.ts'
import { markSignOutPending } from '../../transport/session/signOutMark.ts'
import { useIsCurrent } from '../../transport/useIsCurrent.ts'
import { Checkbox } from '../../ui/controls/fields/Checkbox.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { accountProblem } from './accountProblem.ts'
import { NewPasswordForm } from './NewPasswordForm.tsx'

/** Changes the password and ends all sessions. Unsent drafts stay on the device. */
export function ChangePasswordForm() {
  const { t } = useTranslation()
  const tokens = useQuery(useApi().agentToken.list.queryOptions(undefined, { staleTime: 0, retry: false }))
  const [currentPassword, setCurrentPassword] = useState('')
  const [revokeTokens, setRevokeTokens] = useState(true)

  // A cached list may lack new tokens, which would be revoked without being named.
  const isCurrent = useIsCurrent(tokens)
  const names = tokens.data && isCurrent ? tokens.data.map(({ name }) => name) : [t('all')]

  async function save(newPassword: string) {
    // The library's type doesn't know `revokeTokens`, which the service adds.
    const change = { currentPassword, newPassword, revokeOtherSessions: true, revokeTokens }
    const { error } = await authClient.changePassword(change)
    if (error) throw new Error(accountProblem(error))
    markSignOutPending()
    // Not `signOutUser`, which deletes unsent drafts.
    await authClient.signOut().catch((failure) => console.error('The session could not be ended', failure))
    DialogStore.close()
    event.emit('user:signout')
    RootStore.Get(ToastPlugin).success(t('password-changed-sign-in'))
  }

  return (
    <NewPasswordForm
      onSave={save}
      choices={
        names.length > 0 ? (
          <Checkbox checked={revokeTokens} onChange={({ target }) => setRevokeTokens(target.checked)}>
            {t('also-revoke-tokens', { names: formatList(names) })}
          </Checkbox>
        ) : undefined
      }
    >
      <PasswordField
        label={t('original-password')}
        placeholder={t('enter-your-password')}
        autoComplete="current-password"
        required
        value={currentPassword}
        onChange={({ target }) => setCurrentPassword(target.value)}
      />
    </NewPasswordForm>
  )
}

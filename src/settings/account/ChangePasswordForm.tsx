import { useState } from 'react'
import { DialogStore } from '../../stores/DialogStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { authClient } from '../../transport/session/auth.ts'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { NewPasswordForm } from './NewPasswordForm.tsx'

/** Changes the password and ends all sessions. Unsent drafts stay on the device. */
export function ChangePasswordForm() {
  const { t } = useTranslation()
  const [currentPassword, setCurrentPassword] = useState('')

  async function save(newPassword: string) {
    const { error } = await authClient.changePassword({
      currentPassword,
      newPassword,
      revokeOtherSessions: true,
    })
    if (error) throw new Error(error.message)
    // Not `signOutUser`, which deletes unsent drafts.
    await authClient.signOut().catch((failure) => console.error('The session could not be ended', failure))
    DialogStore.close()
    event.emit('user:signout')
  }

  return (
    <NewPasswordForm onSave={save}>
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

import { type FormEvent, useState } from 'react'
import { DialogStore } from '../../stores/DialogStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { authClient } from '../../transport/session/auth.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'

/** Changes the password. All sessions end, this one too; what nobody has sent yet stays on the device. */
export function ChangePasswordForm() {
  const { t } = useTranslation()
  const [original, setOriginal] = useState('')
  const [password, setPassword] = useState('')
  const [confirmation, setConfirmation] = useState('')
  const [problem, setProblem] = useState<string>()
  const [isSaving, setSaving] = useState(false)

  async function save() {
    if (password !== confirmation) return setProblem(t('passwords-do-not-match'))
    setProblem(undefined)
    setSaving(true)
    const { error } = await authClient
      .changePassword({ currentPassword: original, newPassword: password, revokeOtherSessions: true })
      .catch(() => ({ error: { message: t('operation-failed') } }))
    if (error) {
      setSaving(false)
      return setProblem(error.message || t('operation-failed'))
    }
    // `signOutUser` would erase unsent words.
    await authClient.signOut().catch((error) => console.error('The session could not be ended', error))
    DialogStore.close()
    event.emit('user:signout')
  }

  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(submit: FormEvent) => {
        submit.preventDefault()
        void save()
      }}
    >
      <PasswordField
        label={t('original-password')}
        placeholder={t('enter-your-password')}
        autoComplete="current-password"
        required
        value={original}
        onChange={({ target }) => setOriginal(target.value)}
      />
      <PasswordField
        label={t('new-password')}
        placeholder={t('enter-your-password')}
        autoComplete="new-password"
        required
        value={password}
        onChange={({ target }) => setPassword(target.value)}
      />
      <PasswordField
        label={t('confirm-password')}
        placeholder={t('enter-your-password')}
        autoComplete="new-password"
        required
        value={confirmation}
        onChange={({ target }) => setConfirmation(target.value)}
      />
      {problem && (
        <p role="alert" className="text-danger text-sm">
          {problem}
        </p>
      )}
      <AsyncButton type="submit" variant="primary" isLoading={isSaving} className="self-end">
        {t('save')}
      </AsyncButton>
    </form>
  )
}

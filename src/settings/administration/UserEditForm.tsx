import { type FormEvent, useState } from 'react'
import { longestName } from '../../contracts/accounts/username.ts'
import type { AdminUserRow } from '../../contracts/administration/adminUser.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { succeedsWithToast } from '../../stores/notes/runWithToast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'

interface UserEditFormProps {
  /** Absent for a new account. */
  user?: AdminUserRow
  /** Called after every attempt. */
  onSaved: () => unknown
}

export function UserEditForm({ user, onSaved }: UserEditFormProps) {
  const { t } = useTranslation()
  const api = useApiClient()
  const [name, setName] = useState(user?.name ?? '')
  const [nickname, setNickname] = useState(user?.nickname || user?.name || '')
  const [password, setPassword] = useState('')
  const [isSaving, setSaving] = useState(false)

  async function save() {
    setSaving(true)
    await succeedsWithToast(api.workspace.saveUser.mutate({ id: user?.id, name, nickname, password }))
    DialogStore.close()
    onSaved()
  }

  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        if (!isSaving) void save()
      }}
    >
      <TextField
        label={t('username')}
        placeholder={t('username')}
        required
        disabled={user?.loginType === 'oauth'}
        autoComplete="off"
        autoCapitalize="none"
        spellCheck={false}
        value={name}
        onChange={({ target }) => setName(target.value)}
      />
      <TextField
        label={t('nickname')}
        placeholder={t('nickname')}
        maxLength={longestName}
        autoComplete="off"
        value={nickname}
        onChange={({ target }) => setNickname(target.value)}
      />
      <PasswordField
        label={t('password')}
        placeholder={user ? t('keeps-old-password') : t('enter-your-password')}
        required={!user}
        minLength={8}
        autoComplete="new-password"
        value={password}
        onChange={({ target }) => setPassword(target.value)}
      />
      <AsyncButton type="submit" variant="primary" isLoading={isSaving} className="self-end">
        {t('save')}
      </AsyncButton>
    </form>
  )
}

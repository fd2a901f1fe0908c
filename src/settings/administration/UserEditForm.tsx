import { useMutation } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { longestName } from '../../contracts/accounts/username.ts'
import type { AdminUserRow } from '../../contracts/administration/adminUser.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'

interface UserEditFormProps {
  /** Undefined for a new account. */
  user?: AdminUserRow
  onSaved: () => unknown
}

export function UserEditForm({ user, onSaved }: UserEditFormProps) {
  const { t } = useTranslation()
  const [name, setName] = useState(user?.name ?? '')
  const [nickname, setNickname] = useState(user?.nickname || user?.name || '')
  const [password, setPassword] = useState('')
  const { mutate: save, isPending } = useMutation(
    useApi().workspace.saveUser.mutationOptions({
      onSuccess() {
        RootStore.Get(ToastPlugin).success(t('operation-success'))
        DialogStore.close()
        onSaved()
      },
    }),
  )

  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        if (!isPending) save({ id: user?.id, name, nickname, password })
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
      <AsyncButton type="submit" variant="primary" isLoading={isPending} className="self-end">
        {t('save')}
      </AsyncButton>
    </form>
  )
}

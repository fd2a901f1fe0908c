import { useMutation } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { longestName } from '../../contracts/accounts/username.ts'
import type { AdminUserRow } from '../../contracts/administration/adminUser.ts'
import { mergeFields } from '../../platform/mergeFields.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'

interface UserEditFormProps {
  /** Undefined for a new account. */
  user?: AdminUserRow
  /** Called after each try: the account may have been saved although the answer was lost. */
  onTried: () => unknown
}

const namesOf = ({ name = '', nickname = '', email = '' }: Partial<AdminUserRow> = {}) => ({
  name,
  nickname: nickname || name,
  email,
})

export function UserEditForm({ user, onTried }: UserEditFormProps) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const { workspace } = useApiClient()
  const [filled] = useState(() => namesOf(user))
  const [names, setNames] = useState(filled)
  const [password, setPassword] = useState('')
  const change = (changed: Partial<typeof names>) => setNames((current) => ({ ...current, ...changed }))
  const { mutate: save, isPending } = useMutation({
    async mutationFn() {
      if (!user) return workspace.saveUser.mutate({ ...names, password })
      const latest = (await workspace.users.query()).find(({ id }) => id === user.id)
      const changed = mergeFields(filled, names, namesOf(latest))
      return workspace.saveUser.mutate({ id: user.id, ...changed, password })
    },
    onSettled: () => void onTried(),
  })
  const onSuccess = () => {
    RootStore.Get(ToastPlugin).success(t('operation-success'))
    closeDialog()
  }

  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        if (!isPending) save(undefined, { onSuccess })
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
        value={names.name}
        onChange={({ target }) => change({ name: target.value })}
      />
      <TextField
        label={t('nickname')}
        placeholder={t('nickname')}
        maxLength={longestName}
        autoComplete="off"
        value={names.nickname}
        onChange={({ target }) => change({ nickname: target.value })}
      />
      {user && (
        <TextField
          label={t('email')}
          type="email"
          required={filled.email !== ''}
          autoComplete="off"
          value={names.email}
          onChange={({ target }) => change({ email: target.value })}
        />
      )}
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

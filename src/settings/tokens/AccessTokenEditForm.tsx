import { useMutation } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import type { AccessToken } from '../../contracts/tokens/agentToken.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { TokenExpirySelect, TokenPermissionSelect } from './TokenSelects.tsx'
import {
  isReadOnlyToken,
  nearestExpiryChoice,
  type TokenPermission,
  tokenExpiryFor,
  tokenScopesFor,
} from './tokenRules.ts'

interface AccessTokenEditFormProps {
  token: AccessToken
  onSaved: (token: AccessToken) => void
}

export function AccessTokenEditForm({ token, onSaved }: AccessTokenEditFormProps) {
  const { t } = useTranslation()
  const toasts = RootStore.Get(ToastPlugin)
  const update = useMutation(
    useApi().agentToken.update.mutationOptions({
      onSuccess(saved) {
        onSaved(saved)
        DialogStore.close()
        toasts.success(t('token-updated'))
      },
    }),
  )
  const [name, setName] = useState(token.name)
  /** Undefined while unchanged: the token then keeps its scopes, which may match no option exactly. */
  const [permission, setPermission] = useState<TokenPermission>()
  const [expiry, setExpiry] = useState(() => nearestExpiryChoice(token.expiresAt))

  function save() {
    if (!name.trim()) return toasts.error(t('token-name-required'))
    update.mutate({
      id: token.id,
      name: name.trim(),
      scopes: permission ? tokenScopesFor(permission) : token.scopes,
      expiresAt: tokenExpiryFor(expiry),
    })
  }

  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        save()
      }}
    >
      <TextField
        autoFocus
        label={t('token-name')}
        maxLength={255}
        value={name}
        onChange={({ target }) => setName(target.value)}
      />
      <div className="token-selects">
        <TokenPermissionSelect
          label={t('token-permission')}
          value={permission ?? (isReadOnlyToken(token) ? 'read' : 'admin')}
          onChange={setPermission}
        />
        <TokenExpirySelect label={t('token-expiration')} value={expiry} onChange={setExpiry} />
      </div>
      <p className="text-sm text-warning">{t('token-edit-expiry-note')}</p>
      <div className="flex flex-wrap justify-end gap-2">
        <Button onClick={() => DialogStore.close()}>{t('cancel')}</Button>
        <AsyncButton type="submit" variant="primary" isLoading={update.isPending}>
          {t('save')}
        </AsyncButton>
      </div>
    </form>
  )
}

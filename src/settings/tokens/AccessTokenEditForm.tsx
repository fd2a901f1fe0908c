import { useMutation } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import type { AccessToken } from '../../contracts/tokens/agentToken.ts'
import { mergeFields } from '../../platform/mergeFields.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { TokenExpirySelect, TokenPermissionSelect } from './TokenSelects.tsx'
import {
  type ExpiryChoice,
  expiryText,
  isReadOnlyToken,
  type TokenPermission,
  tokenExpiryFor,
  tokenScopesFor,
} from './tokenRules.ts'

interface AccessTokenEditFormProps {
  token: AccessToken
  onSaved: (token: AccessToken) => void
}

type TokenFields = Pick<AccessToken, 'name' | 'scopes' | 'expiresAt'>

const fieldsOf = ({ name, scopes, expiresAt }: TokenFields): TokenFields => ({ name, scopes, expiresAt })

export function AccessTokenEditForm({ token, onSaved }: AccessTokenEditFormProps) {
  const { t } = useTranslation()
  const toasts = RootStore.Get(ToastPlugin)
  const closeDialog = useCloseDialog()
  const { agentToken } = useApiClient()
  const update = useMutation({
    async mutationFn(edited: TokenFields) {
      const { id } = token
      const latest = (await agentToken.list.query()).find((one) => one.id === id) ?? token
      const changed = mergeFields(fieldsOf(token), edited, fieldsOf(latest))
      return agentToken.update.mutate({ id, ...changed })
    },
    onSuccess: onSaved,
  })
  const [name, setName] = useState(token.name)
  /** Undefined while unchanged: the token then keeps its scopes, which may match no option exactly. */
  const [permission, setPermission] = useState<TokenPermission>()
  /** Null while unchanged: a renamed token would otherwise be valid for longer, or again. */
  const [expiry, setExpiry] = useState<ExpiryChoice | null>(null)

  function save() {
    if (!name.trim()) return toasts.error(t('token-name-required'))
    const edited = {
      name: name.trim(),
      scopes: permission ? tokenScopesFor(permission) : token.scopes,
      expiresAt: expiry ? tokenExpiryFor(expiry) : token.expiresAt,
    }
    update.mutate(edited, {
      onSuccess() {
        closeDialog()
        toasts.success(t('token-updated'))
      },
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
        <TokenExpirySelect
          label={t('token-expiration')}
          value={expiry}
          placeholder={expiryText(token)}
          onChange={setExpiry}
        />
      </div>
      {expiry && <p className="text-sm text-warning">{t('token-edit-expiry-note')}</p>}
      <div className="flex flex-wrap justify-end gap-2">
        <Button onClick={closeDialog}>{t('cancel')}</Button>
        <AsyncButton type="submit" variant="primary" isLoading={update.isPending}>
          {t('save')}
        </AsyncButton>
      </div>
    </form>
  )
}

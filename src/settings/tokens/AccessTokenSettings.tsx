import './tokens.css'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import type { AccessToken } from '../../contracts/tokens/agentToken.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { reloadQuery } from '../../transport/reloadQuery.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'
import { showSecret } from '../showSecret.ts'
import { AccessTokenEditForm } from './AccessTokenEditForm.tsx'
import { NewToken } from './NewToken.tsx'
import { TokenRow } from './TokenRow.tsx'
import { TokenExpirySelect, TokenPermissionSelect } from './TokenSelects.tsx'
import { type ExpiryChoice, type TokenPermission, tokenExpiryFor, tokenScopesFor } from './tokenRules.ts'

/** Access tokens for the API. */
export function AccessTokenSettings() {
  const { t } = useTranslation()
  const { agentToken } = useApi()
  const queryClient = useQueryClient()
  const {
    data: tokens,
    isPending,
    error,
    refetch,
  } = useQuery(agentToken.list.queryOptions(undefined, { staleTime: 0 }))
  const reload = () => void reloadQuery(queryClient, agentToken.list.queryKey())
  const [name, setName] = useState('')
  const [permission, setPermission] = useState<TokenPermission>('read')
  const [expiry, setExpiry] = useState<ExpiryChoice>('3')

  const creation = useMutation(
    agentToken.create.mutationOptions({
      onSuccess: ({ token }) =>
        showSecret({ title: t('token-created'), content: <NewToken token={token} /> }),
      // Also after an error: the token may exist, and only its answer was lost.
      onSettled: reload,
    }),
  )
  const deletion = useMutation(
    agentToken.delete.mutationOptions({
      onSuccess: () => RootStore.Get(ToastPlugin).success(t('token-deleted')),
      onSettled: reload,
    }),
  )

  function create() {
    const expiresAt = tokenExpiryFor(expiry)
    const token = {
      name: name.trim() || `Token ${formatDay(new Date(), 'dayAndTime')}`,
      scopes: tokenScopesFor(permission),
      ...(expiresAt && { expiresAt }),
    }
    // Unless the name of the next one is being typed by then.
    creation.mutate(token, { onSuccess: () => setName((current) => (current === name ? '' : current)) })
  }

  const edit = (token: AccessToken) =>
    DialogStore.show({
      title: t('edit-token'),
      content: <AccessTokenEditForm token={token} onSaved={reload} />,
    })

  const revoke = ({ id, name: tokenName }: AccessToken) =>
    showTipsDialog({
      title: t('delete-token'),
      content: t('delete-token-confirm', { name: tokenName }),
      onConfirm: () => deletion.mutate({ id }),
    })

  return (
    <SettingsCard icon="tabler:key" title={t('access-tokens')} description={t('access-tokens-desc')}>
      <SettingsSection title={t('create-token')} description={t('create-token-description')}>
        <SettingsRow
          leftContent={<SettingsRowLabel title={t('token-name')} />}
          rightContent={
            <TextField
              className="token-select"
              aria-label={t('token-name')}
              placeholder={t('token-name-placeholder')}
              maxLength={255}
              value={name}
              onChange={({ target }) => setName(target.value)}
            />
          }
        />
        <SettingsRow
          leftContent={
            <SettingsRowLabel
              title={t('token-permission')}
              description={t(permission === 'read' ? 'token-read-only-desc' : 'token-admin-desc')}
            />
          }
          rightContent={<TokenPermissionSelect value={permission} onChange={setPermission} />}
        />
        <SettingsRow
          leftContent={<SettingsRowLabel title={t('token-expiration')} />}
          rightContent={<TokenExpirySelect value={expiry} onChange={setExpiry} />}
        />
        <SettingsRow
          rightContent={
            <AsyncButton
              variant="primary"
              isLoading={creation.isPending}
              startContent={<Icon icon="tabler:plus" width={18} />}
              onClick={create}
            >
              {t('create-token')}
            </AsyncButton>
          }
        />
      </SettingsSection>
      <SettingsSection
        title={tokens?.length ? `${t('issued-tokens')} (${tokens.length})` : t('issued-tokens')}
        description={t('issued-tokens-description')}
      >
        {isPending && (
          <div className="token-empty">
            <LoadingIcon />
          </div>
        )}
        {error && !tokens && <LoadFailure text={error.message || t('token-load-failed')} onRetry={refetch} />}
        {tokens?.length === 0 && (
          <p className="token-empty">
            <Icon icon="tabler:key-off" width={20} />
            {t('no-access-tokens')}
          </p>
        )}
        {tokens?.map((token) => (
          <TokenRow key={token.id} token={token} onEdit={() => edit(token)} onDelete={() => revoke(token)} />
        ))}
      </SettingsSection>
    </SettingsCard>
  )
}

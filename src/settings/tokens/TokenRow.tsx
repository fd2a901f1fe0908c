import type { AccessToken } from '../../contracts/tokens/agentToken.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { expiryText, isReadOnlyToken } from './tokenRules.ts'

interface TokenRowProps {
  token: AccessToken
  onEdit: () => void
  onDelete: () => void
}

export function TokenRow({ token, onEdit, onDelete }: TokenRowProps) {
  const { t } = useTranslation()
  const { name, expiresAt, lastUsedAt } = token
  const isReadOnly = isReadOnlyToken(token)
  const isExpired = expiresAt !== null && Date.parse(expiresAt) <= Date.now()
  return (
    <div className="token-row">
      <Icon icon="tabler:key" width={20} className="shrink-0 text-muted" />
      <div className="min-w-0 flex-1">
        <div className="flex flex-wrap items-center gap-2">
          <bdi className="max-w-full truncate font-medium">{name}</bdi>
          <span className="token-chip" data-kind={isReadOnly ? undefined : 'warning'}>
            {t(isReadOnly ? 'token-read-only' : 'token-admin-short')}
          </span>
          {isExpired && (
            <span className="token-chip" data-kind="danger">
              {t('token-expired')}
            </span>
          )}
        </div>
        <div className="text-muted text-xs">
          {expiryText(token)}
          {lastUsedAt && ` · ${t('token-last-used', { date: formatDay(new Date(lastUsedAt), 'day') })}`}
        </div>
      </div>
      <IconButton tooltip="edit-token" icon="tabler:edit" size={18} containerSize={40} onClick={onEdit} />
      <IconButton
        tooltip="delete-token"
        icon="tabler:trash"
        size={18}
        containerSize={40}
        onClick={onDelete}
      />
    </div>
  )
}

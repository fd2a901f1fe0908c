import { useMutation } from '@tanstack/react-query'
import { useId, useState } from 'react'
import type { AiConnection } from '../../../contracts/ai/models.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { AsyncButton, Button } from '../../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { PasswordField } from '../../../ui/controls/fields/PasswordField.tsx'
import { Switch } from '../../../ui/controls/fields/Switch.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { ProviderIcon } from '../../models/ProviderIcon.tsx'
import { labelOfPage, providerConsoleLinks } from '../connect/providerPages.ts'
import { useOverviewChange } from '../useOverviewChange.ts'
import { AddModel } from './AddModel.tsx'
import { ModelTile } from './ModelTile.tsx'

interface ConnectionCardProps {
  connection: AiConnection
  isExpanded: boolean
  onExpand: (isExpanded: boolean) => void
}

export function ConnectionCard({ connection, isExpanded, onExpand }: ConnectionCardProps) {
  const { id, name, provider, enabled, models } = connection
  const { t } = useTranslation()
  const { aiKey } = useApi()
  const { changeConnections } = useOverviewChange()
  const detailsId = useId()
  const switching = useMutation(aiKey.update.mutationOptions({ onSuccess: changeConnections }))
  const page = providerConsoleLinks[provider]
  const toggle = () => onExpand(!isExpanded)

  return (
    <article className="ai-connection" aria-label={name}>
      <div className="ai-connection-head">
        <span className="ai-mark-tile">
          <ProviderIcon provider={provider} fallbackLabel={name} />
        </span>
        <button type="button" aria-expanded={isExpanded} aria-controls={detailsId} onClick={toggle}>
          <strong>{name}</strong>
          <small data-on={enabled || undefined}>
            {`${t(enabled ? 'ai-connection-on' : 'ai-connection-off')} · ${t('model-count', { count: models.length })}`}
          </small>
        </button>
        {page && (
          <a
            href={page.url}
            target="_blank"
            rel="noreferrer"
            title={t(labelOfPage(page))}
            aria-label={`${t('ai-open-provider-site')}: ${name}`}
          >
            <Icon icon="tabler:external-link" width={18} />
          </a>
        )}
        <Switch
          aria-label={`${t('enable-ai')}: ${name}`}
          isOn={enabled}
          isLoading={switching.isPending}
          onChange={(next) => switching.mutate({ id, enabled: next })}
        />
        <IconButton
          tooltip="advanced-settings"
          icon={isExpanded ? 'tabler:chevron-up' : 'tabler:chevron-down'}
          size={18}
          aria-expanded={isExpanded}
          onClick={toggle}
        />
      </div>
      {/* Hidden instead of unmounted, to keep typed text. */}
      <div id={detailsId} hidden={!isExpanded}>
        <ConnectionDetails {...connection} />
      </div>
    </article>
  )
}

function ConnectionDetails(connection: AiConnection) {
  const { id, name, models } = connection
  const { t } = useTranslation()
  const { aiKey } = useApi()
  const { changeConnections } = useOverviewChange()
  const [key, setKey] = useState('')
  const [editedModelId, editModel] = useState<string>()
  const toasts = RootStore.Get(ToastPlugin)
  const replacement = useMutation(
    aiKey.update.mutationOptions({
      async onSuccess(overview) {
        await changeConnections(overview)
        toasts.success(t('your-changes-have-been-saved'))
      },
    }),
  )
  const discovery = useMutation(
    aiKey.discoverModels.mutationOptions({ onSuccess: () => toasts.success(t('model-list-updated')) }),
  )
  const isBusy = replacement.isPending || discovery.isPending
  const deletion = useMutation(aiKey.delete.mutationOptions({ onSuccess: changeConnections }))

  function remove() {
    if (window.confirm(t('ai-remove-provider-confirm', { name }))) deletion.mutate({ id })
  }
  return (
    <div className="ai-connection-details">
      <form
        onSubmit={(event) => {
          event.preventDefault()
          if (!key.trim()) return
          const clear = () => setKey((current) => (current === key ? '' : current))
          replacement.mutate({ id, key: key.trim() }, { onSuccess: clear })
        }}
      >
        <PasswordField
          secret="api-key"
          aria-label={t('ai-replace-api-key')}
          placeholder={t('ai-replace-api-key')}
          autoComplete="off"
          value={key}
          onChange={({ target }) => setKey(target.value)}
        />
        <AsyncButton type="submit" isLoading={isBusy}>
          {t('save')}
        </AsyncButton>
      </form>
      <div className="ai-settings-head">
        <h3>{t('ai-models')}</h3>
        <AsyncButton
          size="sm"
          isLoading={isBusy}
          startContent={<Icon icon="tabler:refresh" width={16} />}
          onClick={() => discovery.mutate({ connectionId: id })}
        >
          {t('ai-discover-models')}
        </AsyncButton>
      </div>
      {models.length > 0 && (
        <ul>
          {models.map((model) => (
            <ModelTile
              key={model.id}
              model={model}
              connectionId={id}
              isEditing={model.id === editedModelId}
              onEdit={(isEditing) => editModel(isEditing ? model.id : undefined)}
            />
          ))}
        </ul>
      )}
      <AddModel connectionId={id} discovered={discovery.data ?? []} />
      <Button variant="danger" className="self-start" onClick={remove}>
        {t('ai-remove-provider')}
      </Button>
    </div>
  )
}

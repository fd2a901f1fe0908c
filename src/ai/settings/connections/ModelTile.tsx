import { useMutation } from '@tanstack/react-query'
import type { AiModel } from '../../../contracts/ai/models.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../../transport/api.tsx'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { ModelIcon } from '../../models/ProviderIcon.tsx'
import { type Capability, modelCapabilities, withCapability } from '../features.ts'
import { useOverviewChange } from '../useOverviewChange.ts'

interface ModelTileProps {
  model: AiModel
  connectionId: string
  isEditing: boolean
  onEdit: (isEditing: boolean) => void
}

/** A saved model with its capabilities. */
export function ModelTile({ model, connectionId, isEditing, onEdit }: ModelTileProps) {
  const { id, modelKey, name, capabilities } = model
  const { t } = useTranslation()
  const { aiKey } = useApi()
  const { changeConnections } = useOverviewChange()
  const client = useApiClient()
  const change = useMutation({
    /** Reads the model again: another device may have changed it, and saving all of it would undo that. */
    async mutationFn([capability, isOn]: [Capability, boolean]) {
      const { connections } = await client.aiKey.overview.query()
      const latest = connections.flatMap(({ models }) => models).find((other) => other.id === id) ?? model
      return client.aiKey.upsertModel.mutate({
        ...latest,
        connectionId,
        capabilities: withCapability(latest.capabilities, capability, isOn),
      })
    },
    onSuccess: changeConnections,
  })
  const deletion = useMutation(aiKey.deleteModel.mutationOptions({ onSuccess: changeConnections }))
  const shown = modelCapabilities.filter((capability) => isEditing || capabilities[capability])

  return (
    <li className="ai-model">
      <div>
        <ModelIcon modelName={modelKey} />
        <span className="ai-settings-text">
          <strong>{name}</strong>
          {name !== modelKey && <small>{modelKey}</small>}
        </span>
        <IconButton
          tooltip="ai-edit-model-capabilities"
          aria-label={t('label-and-value', { label: t('ai-edit-model-capabilities'), value: name })}
          aria-expanded={isEditing}
          icon="tabler:adjustments"
          size={18}
          onClick={() => onEdit(!isEditing)}
        />
        <IconButton
          tooltip="delete"
          aria-label={t('label-and-value', { label: t('delete'), value: name })}
          icon="tabler:trash"
          size={18}
          onClick={() => deletion.mutate({ id })}
        />
      </div>
      <div className="ai-capabilities">
        {shown.map((capability) => {
          const isOn = capabilities[capability] === true
          return (
            <button
              key={capability}
              type="button"
              aria-pressed={isOn}
              disabled={change.isPending}
              onClick={() => change.mutate([capability, !isOn])}
            >
              {t(`ai-capability-${capability}`)}
            </button>
          )
        })}
      </div>
    </li>
  )
}

import { useMutation } from '@tanstack/react-query'
import type { AiModel } from '../../../contracts/ai/models.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { ModelIcon } from '../../models/ProviderIcon.tsx'
import { modelCapabilities, withCapability } from '../features.ts'
import { useOverviewChange } from '../useOverviewChange.ts'

interface ModelTileProps {
  model: AiModel
  connectionId: string
  isEditing: boolean
  onEdit: (isEditing: boolean) => void
}

/** A saved model with its capabilities. */
export function ModelTile({ model, connectionId, isEditing, onEdit }: ModelTileProps) {
  const { id, modelKey, name, capabilities, enabled } = model
  const { t } = useTranslation()
  const { aiKey } = useApi()
  const { changeConnections } = useOverviewChange()
  const change = useMutation(aiKey.upsertModel.mutationOptions({ onSuccess: changeConnections }))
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
              onClick={() =>
                change.mutate({
                  id,
                  connectionId,
                  modelKey,
                  name,
                  capabilities: withCapability(capabilities, capability, !isOn),
                  enabled,
                })
              }
            >
              {t(`ai-capability-${capability}`)}
            </button>
          )
        })}
      </div>
    </li>
  )
}

import { useMutation } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import type { AiFeature, DiscoveredModel } from '../../../contracts/ai/models.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { aiFeatureCatalog, capabilitiesFor } from '../features.ts'
import { RichSelect } from '../RichSelect.tsx'
import { useOverviewChange } from '../useOverviewChange.ts'

interface AddModelProps {
  connectionId: string
  /** The models offered by the provider. Empty until they are fetched. */
  discovered: readonly DiscoveredModel[]
}

/** Adds a model of a provider, from its list or by its id. */
export function AddModel({ connectionId, discovered }: AddModelProps) {
  const { t } = useTranslation()
  const { aiKey } = useApi()
  const { changeConnections } = useOverviewChange()
  const [typedKey, setTypedKey] = useState('')
  const [purpose, setPurpose] = useState<AiFeature>('chat')
  const addition = useMutation(aiKey.upsertModel.mutationOptions({ onSuccess: changeConnections }))

  function add(event: FormEvent) {
    event.preventDefault()
    const modelKey = typedKey.trim()
    if (!modelKey || addition.isPending) return
    const offered = discovered.find((model) => model.modelKey === modelKey)
    addition.mutate(
      {
        connectionId,
        modelKey,
        name: offered?.name || modelKey,
        capabilities: offered?.capabilities ?? capabilitiesFor(purpose),
      },
      { onSuccess: () => setTypedKey((current) => (current === typedKey ? '' : current)) },
    )
  }
  return (
    <form onSubmit={add}>
      {discovered.length > 0 ? (
        <RichSelect
          value={typedKey}
          options={discovered.map(({ modelKey, name }) => ({
            key: modelKey,
            label: name,
            description: modelKey,
            modelKey,
          }))}
          placeholder={t('ai-select-model')}
          ariaLabel={t('ai-select-model')}
          className="flex-1"
          onChange={setTypedKey}
        />
      ) : (
        <>
          <TextField
            aria-label={t('ai-model-id')}
            placeholder={t('ai-model-id')}
            maxLength={240}
            value={typedKey}
            onChange={({ target }) => setTypedKey(target.value)}
          />
          <RichSelect
            value={purpose}
            options={aiFeatureCatalog.map(({ feature, icon }) => ({
              key: feature,
              label: t(`ai-feature-${feature}`),
              description: t(`ai-feature-${feature}-desc`),
              icon: <Icon icon={icon} width={18} />,
            }))}
            placeholder={t('ai-model-purpose')}
            ariaLabel={t('ai-model-purpose')}
            onChange={(next) =>
              setPurpose(aiFeatureCatalog.find(({ feature }) => feature === next)?.feature ?? 'chat')
            }
          />
        </>
      )}
      <AsyncButton type="submit" isLoading={addition.isPending}>
        {t('add')}
      </AsyncButton>
    </form>
  )
}

import { useState } from 'react'
import type { AiFeature, DiscoveredModel } from '../../../contracts/ai/models.ts'
import { matchesSearch } from '../../../contracts/searchable.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Command, CommandInput } from '../../../ui/controls/command/Command.tsx'
import { CommandGroup, CommandItem, CommandList } from '../../../ui/controls/command/CommandList.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '../../../ui/controls/floating/Popover.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { formatModelName } from '../../models/modelNames.ts'
import { ModelIcon, ProviderIcon } from '../../models/ProviderIcon.tsx'
import { type Candidate, type CandidateGroup, formatModelPrice } from './featureModels.ts'

interface FeatureModelPickerProps {
  feature: AiFeature
  /** The feature's name. */
  title: string
  groups: readonly CandidateGroup[]
  value: Candidate | undefined
  /** The user has switched the feature off. Without a choice, the service may use another model. */
  isOff: boolean
  disabled: boolean
  /** Null switches the feature off. */
  onChange: (model: Candidate | null) => void
}

const idOf = ({ connectionId, modelKey }: Candidate) => `${connectionId} ${modelKey}`

/** Chooses a feature's model from those of all providers. */
export function FeatureModelPicker(props: FeatureModelPickerProps) {
  const { title, value, disabled, onChange } = props
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)

  function choose(model: Candidate | null) {
    setOpen(false)
    onChange(model)
  }
  return (
    <Popover open={isOpen} onOpenChange={setOpen}>
      <PopoverTrigger
        disabled={disabled}
        className="ai-model-choice"
        aria-label={`${title}: ${value ? formatModelName(value.name) : t('ai-search-models')}`}
      >
        {value ? (
          <ProviderIcon provider={value.provider} fallbackLabel={value.connectionName} />
        ) : (
          <Icon icon="tabler:search" width={18} />
        )}
        <span className="ai-settings-text truncate">
          {value ? formatModelName(value.name) : t('ai-search-models')}
          {value && <small>{value.connectionName}</small>}
        </span>
        <Icon icon="tabler:chevron-down" width={16} />
      </PopoverTrigger>
      <PopoverContent align="end" className="ai-model-choices" aria-label={title}>
        <ModelList {...props} onChange={choose} />
      </PopoverContent>
    </Popover>
  )
}

function ModelList({ feature, groups, value, isOff, onChange }: FeatureModelPickerProps) {
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  const found = groups
    .map(({ connection, models }) => ({
      connection,
      models: models.filter(({ name, modelKey, connectionName }) =>
        matchesSearch(`${name} ${modelKey} ${connectionName}`, search),
      ),
    }))
    .filter(({ models }) => models.length > 0)

  function hintOf(model: Candidate): string {
    if (feature !== 'chat') return model.modelKey
    if (model === value) return t('ai-chat-model-default')
    return t(model.savedId ? 'ai-chat-model-visible' : 'ai-chat-model-add-hint')
  }
  return (
    <Command shouldFilter={false}>
      <CommandInput
        autoFocus
        placeholder={t('ai-search-model-placeholder')}
        aria-label={t('ai-search-model-placeholder')}
        value={search}
        onValueChange={setSearch}
      />
      <CommandList>
        {/* Hidden during a search, because Enter chooses the first item. */}
        {!search.trim() && (
          <CommandItem value="off" onSelect={() => onChange(null)}>
            <Icon icon="tabler:x" width={18} />
            <span className="ai-settings-text">
              {t('ai-feature-disabled')}
              <small>{t('ai-feature-disabled-description')}</small>
            </span>
            {isOff && <Icon icon="tabler:check" width={16} />}
          </CommandItem>
        )}
        {found.map(({ connection, models }) => (
          <CommandGroup
            key={connection.id}
            heading={
              <span className="ai-model-group">
                <ProviderIcon provider={connection.provider} fallbackLabel={connection.name} />
                <bdi>{connection.name}</bdi>
                <small>{models.length}</small>
              </span>
            }
          >
            {models.map((model) => (
              <CommandItem key={idOf(model)} value={idOf(model)} onSelect={() => onChange(model)}>
                <ModelIcon modelName={model.modelKey} />
                <span className="ai-settings-text">
                  {formatModelName(model.name)}
                  <small>{hintOf(model)}</small>
                </span>
                {model.pricing && <Price {...model.pricing} />}
                {model === value && <Icon icon="tabler:check" width={16} />}
              </CommandItem>
            ))}
          </CommandGroup>
        ))}
        {found.length === 0 && <p className="ai-model-none">{t('no-results')}</p>}
      </CommandList>
    </Command>
  )
}

function Price({ inputPerMillion, outputPerMillion }: NonNullable<DiscoveredModel['pricing']>) {
  const { t } = useTranslation()
  return (
    <span className="ai-model-price">
      {formatModelPrice(inputPerMillion)} / {formatModelPrice(outputPerMillion)}
      <small>{t('ai-price-input-output')}</small>
    </span>
  )
}

import './bindings.css'
import { useMutation } from '@tanstack/react-query'
import type { AiFeature, AiOverview } from '../../../contracts/ai/models.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { errorMessage } from '../../../stores/state/CallState.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { saveSetting } from '../../../stores/user/saveSetting.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../../transport/api.tsx'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { aiFeatureCatalog } from '../features.ts'
import { useOverviewChange } from '../useOverviewChange.ts'
import { FeatureModelPicker } from './FeatureModelPicker.tsx'
import { type Candidate, candidatesFor, currentModel, type DiscoveredModels } from './featureModels.ts'

interface FeatureModelBindingsProps {
  overview: AiOverview
  discovered: DiscoveredModels
  /** Whether the providers' models are being fetched. */
  isLoading: boolean
  onRefresh: () => void
}

/** Chooses a model for each AI feature. */
export function FeatureModelBindings({
  overview,
  discovered,
  isLoading,
  onRefresh,
}: FeatureModelBindingsProps) {
  const { t } = useTranslation()
  return (
    <section className="settings-section">
      <div className="ai-settings-head">
        <h2>{t('ai-feature-models')}</h2>
        <AsyncButton
          size="sm"
          isLoading={isLoading}
          startContent={<Icon icon="tabler:refresh" width={16} />}
          onClick={onRefresh}
        >
          {t('refresh')}
        </AsyncButton>
      </div>
      <p className="settings-lead">{t('ai-feature-models-description')}</p>
      <div className="settings-rows">
        {aiFeatureCatalog.map(({ feature, icon }) => (
          <FeatureRow
            key={feature}
            feature={feature}
            icon={icon}
            overview={overview}
            discovered={discovered}
            isLoading={isLoading}
          />
        ))}
      </div>
    </section>
  )
}

interface FeatureRowProps extends Omit<FeatureModelBindingsProps, 'onRefresh'> {
  feature: AiFeature
  icon: string
}

function FeatureRow({ feature, icon, overview, discovered, isLoading }: FeatureRowProps) {
  const { t } = useTranslation()
  const { aiKey } = useApi()
  const client = useApiClient().aiKey
  const { changeBindings } = useOverviewChange()
  const groups = candidatesFor(feature, overview, discovered)
  const value = currentModel(feature, overview, groups)
  const toasts = RootStore.Get(ToastPlugin)

  const choice = useMutation({
    async mutationFn(model: Candidate | null) {
      const answer = await (model === null || model.savedId
        ? client.setBinding.mutate({ feature, modelId: model?.savedId ?? null })
        : client.setDiscoveredModel.mutate({
            feature,
            connectionId: model.connectionId,
            modelKey: model.modelKey,
            name: model.name,
            capabilities: model.capabilities,
          }))
      await changeBindings(answer, { syncServerDefault: feature === 'chat' })
      // Its own switch is off at first, and the search would never ask the chosen model.
      if (feature === 'rerank' && model) await saveSetting('rerankEnabled', true)
    },
  })
  const trial = useMutation(
    aiKey.discoverModels.mutationOptions({
      meta: { isQuiet: true },
      onSuccess(models) {
        const isListed = models.some(({ modelKey }) => modelKey === value?.modelKey)
        toasts.success(t(isListed ? 'ai-model-connection-ok' : 'ai-provider-connection-ok'))
      },
      onError: (error) => toasts.error(errorMessage(error) || t('ai-model-connection-failed')),
    }),
  )

  const title = t(`ai-feature-${feature}`)
  const description = feature === 'chat' ? 'ai-feature-chat-model-picker-desc' : `ai-feature-${feature}-desc`
  return (
    <div className="ai-feature-row">
      <Icon icon={icon} width={20} />
      <p>
        {title}
        <small>{t(description)}</small>
      </p>
      <div className="ai-feature-choice">
        <FeatureModelPicker
          feature={feature}
          title={title}
          groups={groups}
          value={value}
          isOff={overview.bindings.some((other) => other.feature === feature && other.modelId === null)}
          disabled={choice.isPending || trial.isPending || isLoading}
          onChange={(model) => choice.mutate(model)}
        />
        <AsyncButton
          isLoading={trial.isPending}
          disabled={!value || choice.isPending || isLoading}
          aria-label={t('label-and-value', { label: t('ai-test-model'), value: title })}
          onClick={() => value && trial.mutate({ connectionId: value.connectionId })}
        >
          {t('ai-test-model')}
        </AsyncButton>
      </div>
    </div>
  )
}

import './settings.css'
import { useQuery } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { AiFeature } from '../../contracts/ai/models.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { succeedsWithToast } from '../../stores/notes/runWithToast.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { isAiOn } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { usePageStep } from '../../ui/controls/back/useOverlayBack.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { AiUsageSummary } from './AiUsageSummary.tsx'
import { FeatureModelBindings } from './bindings/FeatureModelBindings.tsx'
import { ProviderConnectForm } from './connect/ProviderConnectForm.tsx'
import { ProviderConnectionList } from './connections/ProviderConnectionList.tsx'
import { LoadFailure } from './LoadFailure.tsx'
import { SearchToolSettings } from './search/SearchToolSettings.tsx'
import { SemanticIndexSettings } from './semanticIndex/SemanticIndexSettings.tsx'
import { useDiscoveredModels } from './useDiscoveredModels.ts'

const AgentSettings = onDemand(async () => (await import('./desktop/AgentSettings.tsx')).AgentSettings)

const tabs = [
  { key: 'providers', icon: 'tabler:cloud' },
  { key: 'models', icon: 'tabler:grid' },
  { key: 'search', icon: 'tabler:world' },
  { key: 'usage', icon: 'tabler:chart-bar' },
] as const

type TabKey = (typeof tabs)[number]['key']

function tabOfAddress(): TabKey {
  const wanted = new URLSearchParams(window.location.search).get('aiTab')
  return tabs.find(({ key }) => key === wanted)?.key ?? 'providers'
}

/** Changes the URL without the router, which would remount the tab and lose typed text. */
function writeTab(tab: TabKey) {
  const address = new URL(window.location.href)
  address.searchParams.set('tab', 'ai')
  address.searchParams.set('aiTab', tab)
  window.history.replaceState(window.history.state, '', address)
}

async function switchAi(isOn: boolean) {
  await succeedsWithToast(saveSetting('aiEnabled', isOn), { autoAlert: false })
  await RootStore.Get(AiStore).reloadChatModels()
}

/** The settings tab for AI providers, models and agents. */
export const AiSettings = observer(function AiSettings() {
  const { t } = useTranslation()
  const isOn = isAiOn()
  const store = RootStore.Get(AiStore)
  const bridge = agentBridge()
  const isCodexAnswering = bridge !== undefined && store.selectedAgentRuntime.value === 'codex'
  return (
    <SettingsCard
      icon="tabler:sparkles"
      title={t('ai-settings')}
      description={t('ai-settings-simple-description')}
      className="ai-settings"
      control={
        <div className="ai-master-switch">
          <span aria-hidden="true">{t(isOn ? 'ai-switched-on' : 'ai-switched-off')}</span>
          <Switch aria-label={t('enable-ai')} isOn={isOn} onChange={(next) => void switchAi(next)} />
        </div>
      }
    >
      {!isOn && <p className="ai-settings-nothing">{t('ai-disabled-description')}</p>}
      {/* Hidden instead of unmounted, to keep the loaded data. */}
      <div hidden={!isOn} className="ai-settings-content">
        {bridge && <AgentSettings bridge={bridge} />}
        {!bridge && (
          <Switch
            label={t('agent-remote-controls')}
            hint={t('agent-remote-controls-description')}
            isOn={store.showRemoteAgentControls.value}
            onChange={(isVisible) => store.setRemoteAgentControlsVisible(isVisible)}
          />
        )}
        {isCodexAnswering && (
          <p role="status" className="ai-settings-codex">
            <strong>{t('codex-controls-ai')}</strong>
            {t('codex-controls-ai-description')}
          </p>
        )}
        <div className="ai-settings-content" inert={isCodexAnswering}>
          <AiSettingsTabs />
        </div>
      </div>
    </SettingsCard>
  )
})

function AiSettingsTabs() {
  const { t } = useTranslation()
  const { aiKey } = useApi()
  const catalog = useQuery(aiKey.providers.queryOptions())
  const overview = useQuery(aiKey.overview.queryOptions())
  // Always refetched, as each question changes it.
  const usage = useQuery(aiKey.usage.queryOptions(undefined, { staleTime: 0 }))
  const [tab, setTab] = useState(tabOfAddress)
  const [isAdding, setAdding] = useState(false)
  const [wasSearchShown, setSearchShown] = useState(tab === 'search')
  const hasConnections = (overview.data?.connections.length ?? 0) > 0
  // A feature that is switched off has a binding without a model.
  const isBound = (wanted: AiFeature) =>
    overview.data?.bindings.some(({ feature, modelId }) => feature === wanted && modelId !== null) === true
  const discovered = useDiscoveredModels(overview.data, tab === 'models')

  function select(next: TabKey) {
    if (next === tab) return
    setAdding(false)
    setTab(next)
    if (next === 'search') setSearchShown(true)
    writeTab(next)
  }
  usePageStep(tab !== 'providers', () => select('providers'))
  usePageStep(isAdding && hasConnections, () => setAdding(false))

  if (overview.data === undefined || catalog.data === undefined) {
    if (!overview.isError && !catalog.isError) return <LoadingIcon size={24} className="py-8" />
    const retry = () => Promise.all([catalog.refetch(), overview.refetch(), usage.refetch()])
    return <LoadFailure text={t('ai-settings-load-failed')} onRetry={retry} />
  }
  return (
    <>
      <nav className="ai-settings-tabs" aria-label={t('ai-settings')}>
        {tabs.map(({ key, icon }) => (
          <button
            key={key}
            type="button"
            aria-current={key === tab ? 'page' : undefined}
            onClick={() => select(key)}
          >
            <Icon icon={icon} width={18} />
            {t(`ai-tab-${key}`)}
          </button>
        ))}
      </nav>
      {tab === 'providers' && (
        <ProviderConnectionList
          overview={overview.data}
          isAdding={isAdding || !hasConnections}
          onAdd={() => setAdding(!isAdding)}
        >
          <ProviderConnectForm
            catalog={catalog.data}
            connections={overview.data.connections}
            // Once the first provider is connected, people may have begun the next one.
            onConnect={() => setAdding(true)}
            onSaved={() => setAdding(false)}
            onCancel={hasConnections ? () => setAdding(false) : undefined}
          />
        </ProviderConnectionList>
      )}
      {tab === 'models' && !hasConnections && (
        <p className="ai-settings-nothing">{t('ai-model-provider-required')}</p>
      )}
      {tab === 'models' && hasConnections && (
        <FeatureModelBindings
          overview={overview.data}
          discovered={discovered.data ?? {}}
          isLoading={discovered.isFetching}
          onRefresh={() => void discovered.refetch()}
        />
      )}
      {tab === 'models' && hasConnections && isBound('embedding') && (
        <SemanticIndexSettings canRerank={isBound('rerank')} />
      )}
      {/* Hidden instead of unmounted, to keep typed text. */}
      {wasSearchShown && (
        <div hidden={tab !== 'search'} className="ai-settings-content">
          <SearchToolSettings />
        </div>
      )}
      {tab === 'usage' && <AiUsageSummary usage={usage.data} />}
      {tab === 'usage' && usage.isLoadingError && (
        <LoadFailure text={t('ai-settings-load-failed')} onRetry={usage.refetch} />
      )}
    </>
  )
}

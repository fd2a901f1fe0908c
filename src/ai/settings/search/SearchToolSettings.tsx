import './search.css'
import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import {
  findSearchProvider,
  type SavedSearchProvider,
  type SearchProviderOverview,
  searchResultLimits,
} from '../../../contracts/ai/webSearch.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { Slider } from '../../../ui/controls/fields/Slider.tsx'
import { Switch } from '../../../ui/controls/fields/Switch.tsx'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { SettingsRow, SettingsRowLabel } from '../../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../../ui/settings/SettingsSection.tsx'
import { LoadFailure } from '../LoadFailure.tsx'
import { SearchProviderForm } from './SearchProviderForm.tsx'
import { SearchProviderIcon } from './SearchProviderIcon.tsx'
import { useSearchOverviewChange } from './useSearchOverviewChange.ts'

interface OpenForm {
  /** A new key resets the form. */
  key: number
  entry?: SavedSearchProvider
}

/** The settings of the web search providers. */
export function SearchToolSettings() {
  const { t } = useTranslation()
  const { searchProvider } = useApi()
  const {
    data: overview,
    error,
    refetch,
  } = useQuery(
    // Always refetched, as a conversation may have changed the active provider.
    searchProvider.overview.queryOptions(undefined, { staleTime: 0 }),
  )
  const [form, setForm] = useState<OpenForm>()
  if (!overview) {
    return error ? (
      <LoadFailure text={error.message || t('operation-failed')} onRetry={refetch} />
    ) : (
      <LoadingIcon size={24} className="py-8" />
    )
  }
  const open = (entry?: SavedSearchProvider) => setForm({ key: (form?.key ?? 0) + 1, entry })
  const close = () => setForm(undefined)
  return (
    <>
      <header className="search-tools-head">
        <span className="ai-mark-tile">
          <Icon icon="tabler:world" width={20} />
        </span>
        <div className="ai-settings-text">
          <h2>{t('search-tools')}</h2>
          <p className="settings-lead">{t('search-tools-description')}</p>
        </div>
        <Button size="sm" startContent={<Icon icon="tabler:plus" width={16} />} onClick={() => open()}>
          {t('add-search-provider')}
        </Button>
      </header>
      {form && <SearchProviderForm key={form.key} entry={form.entry} onClose={close} />}
      <SettingsSection
        title={t('search-provider-connections')}
        description={t('search-provider-connections-description')}
      >
        {overview.providers.length === 0 && <p className="search-provider-none">{t('no-search-provider')}</p>}
        {overview.providers.map((entry) => (
          <SearchProviderRow
            key={entry.id}
            entry={entry}
            onEdit={() => open(entry)}
            onDeleted={() => form?.entry?.id === entry.id && close()}
          />
        ))}
      </SettingsSection>
      <SearchOptions {...overview} />
    </>
  )
}

interface SearchProviderRowProps {
  entry: SavedSearchProvider
  onEdit: () => void
  onDeleted: () => void
}

function SearchProviderRow({ entry, onEdit, onDeleted }: SearchProviderRowProps) {
  const { id, provider, name, active } = entry
  const { t } = useTranslation()
  const { searchProvider } = useApi()
  const show = useSearchOverviewChange()
  const selection = useMutation(searchProvider.select.mutationOptions({ onSuccess: show }))
  const deletion = useMutation(
    searchProvider.delete.mutationOptions({
      onSuccess(overview) {
        show(overview)
        onDeleted()
      },
    }),
  )
  const providerName = findSearchProvider(provider)?.name

  function remove() {
    if (window.confirm(t('remove-search-provider-confirm', { name }))) deletion.mutate({ id })
  }
  return (
    <div className="search-provider" data-active={active || undefined}>
      <span className="ai-mark-tile">
        <SearchProviderIcon provider={provider} />
      </span>
      <span className="ai-settings-text">
        {name}
        {active && <span className="ai-settings-chip">{t('in-use')}</span>}
        {name !== providerName && <small>{providerName}</small>}
      </span>
      {!active && (
        <Button
          size="sm"
          aria-label={t('label-and-value', { label: t('use'), value: name })}
          isLoading={selection.isPending}
          onClick={() => selection.mutate({ id })}
        >
          {t('use')}
        </Button>
      )}
      <IconButton
        tooltip="edit"
        aria-label={t('label-and-value', { label: t('edit'), value: name })}
        icon="tabler:edit"
        size={18}
        onClick={onEdit}
      />
      <IconButton
        tooltip="delete"
        aria-label={t('label-and-value', { label: t('delete'), value: name })}
        icon="tabler:trash"
        size={18}
        onClick={remove}
      />
    </div>
  )
}

function SearchOptions({ providers, autoRotate, maxResults }: SearchProviderOverview) {
  const { t } = useTranslation()
  const { searchProvider } = useApi()
  const show = useSearchOverviewChange()
  const rotation = useMutation(searchProvider.setAutoRotate.mutationOptions({ onSuccess: show }))
  const [dragged, setDragged] = useState<number>()
  const count = useMutation(
    searchProvider.setMaxResults.mutationOptions({ onSuccess: show, onSettled: () => setDragged(undefined) }),
  )
  const title = t('automatic-provider-rotation')
  return (
    <div className="settings-rows">
      <SettingsRow
        leftContent={
          <SettingsRowLabel title={title} description={t('automatic-provider-rotation-description')} />
        }
        rightContent={
          <Switch
            aria-label={title}
            // Shows the new value while it is being saved.
            isOn={rotation.isPending ? rotation.variables.autoRotate : autoRotate}
            disabled={providers.length < 2}
            onChange={(next) => rotation.mutate({ autoRotate: next })}
          />
        }
      />
      <SettingsRow
        type="col"
        rightContent={
          <>
            <Slider
              label={t('maximum-search-results-to-return')}
              value={dragged ?? maxResults}
              min={searchResultLimits.min}
              max={searchResultLimits.max}
              onChange={setDragged}
              onCommit={(next) => count.mutate({ maxResults: next })}
            />
            <p className="settings-row-hint">{t('search-result-count-description')}</p>
          </>
        }
      />
    </div>
  )
}

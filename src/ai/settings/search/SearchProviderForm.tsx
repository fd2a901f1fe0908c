import { useMutation } from '@tanstack/react-query'
import { type FormEvent, useEffectEvent, useState } from 'react'
import {
  findSearchProvider,
  type SavedSearchProvider,
  type SearchProviderId,
  searchProviderCatalog,
} from '../../../contracts/ai/webSearch.ts'
import { isSame } from '../../../platform/mergeList.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { AsyncButton, Button } from '../../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../../ui/controls/fields/PasswordField.tsx'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { RichSelect } from '../RichSelect.tsx'
import { SearchProviderIcon } from './SearchProviderIcon.tsx'
import { useSearchOverviewChange } from './useSearchOverviewChange.ts'

interface SearchProviderFormProps {
  /** The provider to edit. If undefined, the form adds a new one. */
  entry?: SavedSearchProvider
  onClose: () => void
}

export function SearchProviderForm({ entry, onClose }: SearchProviderFormProps) {
  const { t } = useTranslation()
  const { searchProvider } = useApi()
  const show = useSearchOverviewChange()
  const [provider, setProvider] = useState<SearchProviderId>(entry?.provider ?? 'tavily')
  const [name, setName] = useState(entry?.name ?? '')
  const [key, setKey] = useState('')
  const saving = useMutation(
    searchProvider.upsert.mutationOptions({ onSuccess: (overview) => show(overview) }),
  )
  const typed = { provider, name, key }
  // Otherwise the key of the next provider would be lost, which people may have begun here since.
  const closeIfUnchanged = useEffectEvent((sent: typeof typed) => isSame(sent, typed) && onClose())
  const chosen = findSearchProvider(provider)
  // A saved key is only valid for its own provider.
  const isKeyMissing = entry?.provider !== provider && !key.trim()

  function choose(id: string) {
    setProvider(findSearchProvider(id)?.id ?? provider)
    // The service then names it after the new one.
    if (name === chosen?.name) setName('')
  }
  function save(event: FormEvent) {
    event.preventDefault()
    if (isKeyMissing || saving.isPending) return
    saving.mutate(
      {
        ...(entry && { id: entry.id }),
        provider,
        ...(name.trim() && { name: name.trim() }),
        ...(key.trim() && { apiKey: key.trim() }),
        makeActive: entry === undefined,
      },
      { onSuccess: () => closeIfUnchanged(typed) },
    )
  }
  return (
    <form className="ai-settings-form" onSubmit={save}>
      <header>
        <h2>{t(entry ? 'update-search-provider' : 'new-search-provider')}</h2>
        <p className="settings-lead">{t('search-provider-key-private')}</p>
      </header>
      <div className="search-provider-fields">
        <div className="field">
          <span className="field-label">{t('search-provider')}</span>
          <RichSelect
            value={provider}
            options={searchProviderCatalog.map(({ id, name: label, isRecommended }) => ({
              key: id,
              label,
              icon: <SearchProviderIcon provider={id} />,
              chip: isRecommended ? t('recommended') : undefined,
            }))}
            placeholder={t('search-provider')}
            ariaLabel={t('search-provider')}
            onChange={choose}
          />
        </div>
        <TextField
          label={t('connection-name')}
          placeholder={chosen?.name}
          maxLength={80}
          value={name}
          onChange={({ target }) => setName(target.value)}
        />
      </div>
      <PasswordField
        secret="api-key"
        label={t('api-key')}
        placeholder={entry ? t('leave-empty-keep-key') : '••••••••'}
        autoComplete="off"
        value={key}
        onChange={({ target }) => setKey(target.value)}
      />
      <p className="search-provider-note">
        {t(`search-provider-${provider}-note`)}
        <a href={chosen?.keyUrl} target="_blank" rel="noopener noreferrer">
          {t('get-api-key')}
          <Icon icon="tabler:external-link" width={14} />
        </a>
      </p>
      <footer>
        <Button onClick={onClose}>{t('cancel')}</Button>
        <AsyncButton type="submit" variant="primary" isLoading={saving.isPending} disabled={isKeyMissing}>
          {t(entry ? 'save' : 'save-and-use')}
        </AsyncButton>
      </footer>
    </form>
  )
}

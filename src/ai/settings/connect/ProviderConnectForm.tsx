import './connect.css'
import { useMutation } from '@tanstack/react-query'
import { type FormEvent, useEffectEvent, useId, useState } from 'react'
import { connectionName } from '../../../contracts/ai/connectionName.ts'
import type { AiConnection, AiProviderCatalogEntry } from '../../../contracts/ai/models.ts'
import { isSame } from '../../../platform/mergeList.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { AsyncButton, Button } from '../../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../../ui/controls/fields/PasswordField.tsx'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { ProviderIcon } from '../../models/ProviderIcon.tsx'
import { useOverviewChange } from '../useOverviewChange.ts'
import { labelOfPage, providerConsoleLinks } from './providerPages.ts'
import { useOneClickConnect } from './useOneClickConnect.ts'

interface ProviderConnectFormProps {
  catalog: readonly AiProviderCatalogEntry[]
  connections: readonly AiConnection[]
  onConnect: () => void
  onSaved: () => void
  onCancel?: () => void
}

const exampleAddress = 'https://models.example.com/v1'

/** Connects a provider with an API key or by signing in there. */
export function ProviderConnectForm({
  catalog: known,
  connections,
  onConnect,
  onSaved,
  onCancel,
}: ProviderConnectFormProps) {
  const { t } = useTranslation()
  // The other names are brands, which are not translated.
  const catalog = known.map((one) => (one.id === 'custom' ? { ...one, label: t('custom-provider') } : one))
  const { aiKey } = useApi()
  const { changeConnections } = useOverviewChange()
  const [selectedId, setSelectedId] = useState(catalog[0]?.id)
  const [name, setName] = useState('')
  const [key, setKey] = useState('')
  const [baseURL, setBaseURL] = useState('')
  const [isAdvanced, setAdvanced] = useState(false)
  const [wantsKey, setWantsKey] = useState(false)
  const advancedId = useId()
  const toasts = RootStore.Get(ToastPlugin)
  const saving = useMutation(
    aiKey.upsert.mutationOptions({
      onSuccess(overview) {
        void changeConnections(overview).then(() => toasts.success(t('ai-provider-connected')))
      },
    }),
  )
  const typed = { selectedId, name, key, baseURL }
  // Otherwise the key of the next provider would be lost, which people may have begun here since.
  const closeIfUnchanged = useEffectEvent((sent: typeof typed) => isSame(sent, typed) && onSaved())

  const entry = catalog.find(({ id }) => id === selectedId)
  // Without HTTPS, browsers can't sign in there.
  const hasOneClick = entry?.oauth !== undefined && window.isSecureContext
  const isOneClick = hasOneClick && !wantsKey
  // A key may be typed by the time people have signed in there.
  const oneClick = useOneClickConnect(() => isOneClick && onSaved())
  if (!entry) return null
  const usualName = connectionName(entry.label, connections)
  const page = providerConsoleLinks[entry.id]
  const hint = entry.keyless
    ? 'ai-provider-no-key'
    : isOneClick
      ? 'ai-oauth-description'
      : 'ai-key-kept-private'

  function choose({ id, requiresBaseURL }: AiProviderCatalogEntry) {
    setSelectedId(id)
    setKey('')
    setBaseURL('')
    setWantsKey(false)
    if (requiresBaseURL) setAdvanced(true)
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    if (!entry || saving.isPending || oneClick.isBusy) return
    onConnect()
    if (isOneClick) return void oneClick.connect()
    if (!entry.keyless && !key.trim()) return toasts.error(t('ai-api-key-required'))
    if (entry.requiresBaseURL && !baseURL.trim()) return toasts.error(t('ai-base-url-required'))
    saving.mutate(
      {
        provider: entry.id,
        name: name.trim() || usualName,
        key: key.trim() || 'keyless',
        ...(baseURL.trim() && { baseURL: baseURL.trim() }),
      },
      { onSuccess: () => closeIfUnchanged(typed) },
    )
  }

  return (
    <form className="ai-settings-form ai-connect" onSubmit={submit}>
      <header>
        <span className="ai-mark-tile">
          <Icon icon="tabler:sparkles" width={20} />
        </span>
        <div>
          <h2>{t('ai-connect-title')}</h2>
          <p className="ai-connect-lead">{t('ai-connect-description')}</p>
        </div>
      </header>
      <fieldset>
        <legend>{t('ai-choose-provider')}</legend>
        {catalog.map((tile) => (
          <button
            key={tile.id}
            type="button"
            className="ai-connect-tile"
            aria-pressed={tile === entry}
            onClick={() => choose(tile)}
          >
            <ProviderMark provider={tile.id} />
            <span className="ai-settings-text">
              <strong>{tile.label}</strong>
              <small>{t(`ai-provider-${tile.id}-description`, { defaultValue: 'AI Provider' })}</small>
            </span>
            {tile === entry && <Icon icon="tabler:circle-check" width={18} className="ai-connect-check" />}
          </button>
        ))}
      </fieldset>
      <div className="ai-connect-selected">
        <ProviderMark provider={entry.id} />
        <span className="ai-settings-text">
          <strong>{entry.label}</strong>
          <small>{t(hint)}</small>
        </span>
        {page && (
          <a href={page.url} target="_blank" rel="noreferrer">
            {t(labelOfPage(page))}
            <Icon icon="tabler:external-link" width={14} />
          </a>
        )}
      </div>
      {!entry.keyless && !isOneClick && (
        <PasswordField
          secret="api-key"
          aria-label={t('api-key')}
          placeholder={t('api-key')}
          autoComplete="off"
          value={key}
          onChange={({ target }) => setKey(target.value)}
        />
      )}
      <div className="ai-connect-toggles">
        {hasOneClick && (
          <Button variant="ghost" size="sm" onClick={() => setWantsKey(!wantsKey)}>
            {t(wantsKey ? 'ai-use-one-click' : 'ai-use-manual-key')}
          </Button>
        )}
        <Button
          variant="ghost"
          size="sm"
          aria-expanded={isAdvanced}
          aria-controls={advancedId}
          endContent={<Icon icon={isAdvanced ? 'tabler:chevron-up' : 'tabler:chevron-down'} width={16} />}
          onClick={() => setAdvanced(!isAdvanced)}
        >
          {t('advanced-settings')}
        </Button>
      </div>
      <div id={advancedId} hidden={!isAdvanced} className="ai-connect-advanced">
        <TextField
          label={t('ai-connection-name')}
          placeholder={usualName}
          maxLength={80}
          value={name}
          onChange={({ target }) => setName(target.value)}
        />
        <TextField
          label={t('ai-base-url')}
          inputMode="url"
          placeholder={entry.defaultBaseURL ?? exampleAddress}
          value={baseURL}
          onChange={({ target }) => setBaseURL(target.value)}
        />
        {entry.keyless && (
          <PasswordField
            secret="api-key"
            label={t('api-key')}
            placeholder={t('optional')}
            autoComplete="off"
            value={key}
            onChange={({ target }) => setKey(target.value)}
          />
        )}
      </div>
      <footer>
        {onCancel && <Button onClick={onCancel}>{t('cancel')}</Button>}
        <AsyncButton type="submit" variant="primary" isLoading={saving.isPending || oneClick.isBusy}>
          {t(isOneClick ? 'ai-one-click-connect' : 'ai-connect-action')}
        </AsyncButton>
      </footer>
    </form>
  )
}

const ProviderMark = ({ provider }: { provider: string }) => (
  <span className="ai-mark-tile">
    {provider === 'custom' ? <Icon icon="tabler:server" width={20} /> : <ProviderIcon provider={provider} />}
  </span>
)

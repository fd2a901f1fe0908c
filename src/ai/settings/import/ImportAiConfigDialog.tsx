import './import.css'
import { useEffect, useEffectEvent, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { DialogStore } from '../../../stores/DialogStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { useCloseDialog } from '../../../stores/useCloseDialog.ts'
import { translations } from '../../../texts/translations.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton, Button } from '../../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { type AiConfigImport, readAiConfig } from './readAiConfig.ts'
import { useConfigImport } from './useConfigImport.ts'

interface ImportAiConfigDialogProps {
  onSelectTab?: (tab: string) => Promise<void>
}

/** Offers to import the AI configuration in the URL parameter `v`. */
export function ImportAiConfigDialog({ onSelectTab }: ImportAiConfigDialogProps) {
  const { search, state } = useLocation()
  const navigate = useNavigate()
  const [config, setConfig] = useState<AiConfigImport>()
  const query = new URLSearchParams(search)
  const parameter = query.get('v')
  const tab = query.get('tab')

  const take = useEffectEvent(async (text: string) => {
    // Remove it from the history, because it contains an API key, and Back would offer the import again.
    query.delete('v')
    await navigate({ search: query.toString() }, { replace: true, state })
    try {
      const found = readAiConfig(text)
      await onSelectTab?.('ai')
      setConfig(found)
    } catch (error) {
      // Only log the name: the message quotes the text, which contains the key, and problem reports include the log.
      console.error('Failed to parse AI config:', error instanceof Error ? error.name : 'unknown')
    }
  })
  useEffect(() => {
    if (parameter !== null) void take(parameter)
  }, [parameter])

  useEffect(() => {
    if (!config || tab !== 'ai') return
    // Open the dialog after the tab. On phones, the tab is a sheet that would hide the dialog from screen readers.
    const frame = requestAnimationFrame(() => {
      setConfig(undefined)
      DialogStore.show({
        placement: 'center',
        title: (
          <span className="flex items-center gap-2">
            <Icon icon="hugeicons:ai-beautify" width={20} />
            {translations.t('import-ai-configuration')}
          </span>
        ),
        content: <ConfigToImport {...config} />,
      })
    })
    return () => cancelAnimationFrame(frame)
  }, [config, tab])

  return null
}

function ConfigToImport(config: AiConfigImport) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const importConfig = useConfigImport()
  const [isBusy, setBusy] = useState(false)
  const { baseUrl, apiKey, llmModel, embeddingModel, embeddingDimensions } = config
  const entries = [
    [t('api-endpoint'), baseUrl],
    [t('api-key'), apiKey && '•'.repeat(16)],
    [t('model'), llmModel],
    [t('embedding-model'), embeddingModel],
    [t('embedding-dimensions'), embeddingDimensions],
  ]

  async function submit() {
    const toasts = RootStore.Get(ToastPlugin)
    if (!baseUrl || !apiKey || !(llmModel || embeddingModel)) {
      return toasts.error(t('incomplete-ai-configuration'))
    }
    setBusy(true)
    try {
      await importConfig(config)
      toasts.success(t('operation-success'))
      closeDialog()
    } catch (error) {
      console.error('Failed to import AI config:', error instanceof Error ? error.name : 'unknown')
      toasts.error(t('operation-failed'))
    } finally {
      setBusy(false)
    }
  }
  return (
    <div className="ai-import">
      <p>
        <Icon icon="tabler:info-circle" width={18} />
        {t('detected-ai-configuration-to-import')}
      </p>
      <dl>
        {entries.map(
          ([label, value]) =>
            value && (
              <div key={label}>
                <dt>{label}:</dt>
                <dd>{value}</dd>
              </div>
            ),
        )}
      </dl>
      <p>
        <Icon icon="tabler:help-circle" width={18} />
        {t('would-you-like-to-import-this-configuration')}
      </p>
      <footer>
        <Button disabled={isBusy} onClick={closeDialog}>
          {t('cancel')}
        </Button>
        <AsyncButton variant="primary" isLoading={isBusy} onClick={() => void submit()}>
          {t(isBusy ? 'importing' : 'import')}
        </AsyncButton>
      </footer>
    </div>
  )
}

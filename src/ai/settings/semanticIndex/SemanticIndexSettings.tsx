import './semanticIndex.css'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { useId, useState } from 'react'
import type { NoteIndexStatus } from '../../../contracts/notes/noteIndexStatus.ts'
import { saveSetting } from '../../../stores/user/saveSetting.ts'
import { userSettings } from '../../../stores/user/userSettings.ts'
import { formatNumber } from '../../../texts/formatNumber.ts'
import { formatPercent } from '../../../texts/formatPercent.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { Switch } from '../../../ui/controls/fields/Switch.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { SettingsRow, SettingsRowLabel } from '../../../ui/settings/SettingsRow.tsx'
import { isIndexing, percentIndexed } from './indexProgress.ts'
import { RetrievalSettings } from './RetrievalSettings.tsx'

/** The interval for updating the progress, in milliseconds. */
const pollingInterval = 10_000

interface SemanticIndexSettingsProps {
  /** Whether a reranking model is selected. */
  canRerank: boolean
}

/** The progress of the semantic index, and the settings of the semantic search. */
export const SemanticIndexSettings = observer(function SemanticIndexSettings({
  canRerank,
}: SemanticIndexSettingsProps) {
  const { t } = useTranslation()
  const { noteIndex } = useApi()
  const queries = useQueryClient()
  const { data: status } = useQuery(
    noteIndex.status.queryOptions(undefined, {
      staleTime: 0,
      refetchInterval: ({ state }) => isIndexing(state.data) && pollingInterval,
    }),
  )
  const switching = useMutation({
    mutationFn: (isOn: boolean) => saveSetting('noteSemanticSearch', isOn),
    onSuccess: () => queries.invalidateQueries(noteIndex.status.queryFilter()),
  })
  const isOn = userSettings.value?.noteSemanticSearch !== false
  return (
    <section className="settings-section">
      <div className="settings-rows">
        <SettingsRow
          leftContent={
            <SettingsRowLabel
              title={
                <span className="inline-flex items-center gap-2">
                  <Icon icon="tabler:sparkles" width={20} />
                  {t('sem-title')}
                </span>
              }
              description={t('sem-intro')}
            />
          }
          rightContent={
            <Switch aria-label={t('sem-title')} isOn={isOn} onChange={(next) => switching.mutate(next)} />
          }
        />
        {!isOn || status?.enabled === false ? (
          <p className="semantic-index-note">{t(isOn ? 'sem-need-key' : 'sem-off')}</p>
        ) : (
          status && <IndexDetails status={status} canRerank={canRerank} />
        )}
      </div>
    </section>
  )
})

function IndexDetails({ status, canRerank }: SemanticIndexSettingsProps & { status: NoteIndexStatus }) {
  const { t } = useTranslation()
  const [isAdvanced, setAdvanced] = useState(false)
  const advancedId = useId()
  const { total, indexed, atLimit, usedChunks, chunkLimit } = status
  const isBusy = isIndexing(status)
  const percent = percentIndexed(status)
  return (
    <>
      <div className="semantic-index-state">
        <p>
          <span className="semantic-index-chip">{t('sem-on')}</span>
          {isBusy
            ? `${t('sem-indexing')} ${formatPercent(percent)} (${indexed}/${total})`
            : t('sem-indexed-count', { count: indexed })}
        </p>
        {isBusy && (
          <div
            role="progressbar"
            aria-label={t('sem-indexing')}
            aria-valuemin={0}
            aria-valuemax={100}
            aria-valuenow={percent}
            className="semantic-index-bar"
          >
            <span style={{ width: `${percent}%` }} />
          </div>
        )}
        <small>
          {t('sem-index-capacity', {
            used: formatNumber(usedChunks),
            limit: formatNumber(chunkLimit),
          })}
        </small>
        {atLimit && <p className="semantic-index-limit">{t('sem-index-limit-reached')}</p>}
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
      <div id={advancedId} hidden={!isAdvanced} className="semantic-index-advanced">
        <RetrievalSettings canRerank={canRerank} />
      </div>
    </>
  )
}

import { useMutation, useQueryClient } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { SettingKey } from '../../../contracts/settings/userConfig.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { saveSetting } from '../../../stores/user/saveSetting.ts'
import { userSettings } from '../../../stores/user/userSettings.ts'
import { formatNumber } from '../../../texts/formatNumber.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import { Slider } from '../../../ui/controls/fields/Slider.tsx'
import { Switch } from '../../../ui/controls/fields/Switch.tsx'
import { SettingsRow, SettingsRowLabel } from '../../../ui/settings/SettingsRow.tsx'

const numberOr = (value: unknown, fallback: number) => (typeof value === 'number' ? value : fallback)

/** The settings of the semantic search. */
export const RetrievalSettings = observer(function RetrievalSettings({ canRerank }: { canRerank: boolean }) {
  const { t } = useTranslation()
  const { noteIndex } = useApi()
  const queries = useQueryClient()
  const config = userSettings.value
  const [mostNotes, setMostNotes] = useState<number>()
  const [leastScore, setLeastScore] = useState<number>()

  // Keeps the user's value if saving fails.
  const saving = useMutation({
    mutationFn: ({ key, value }: { key: SettingKey; value: unknown }) =>
      saveSetting(key, value, { staysShown: true }),
  })
  const reindexing = useMutation(
    noteIndex.reindex.mutationOptions({
      async onSuccess({ enqueued }) {
        const toasts = RootStore.Get(ToastPlugin)
        if (enqueued) toasts.success(t('sem-reindex-started'))
        else toasts.error(t('sem-need-key'))
        await queries.invalidateQueries(noteIndex.status.queryFilter())
      },
    }),
  )
  return (
    <>
      <Slider
        label={t('sem-topk')}
        value={mostNotes ?? numberOr(config?.retrievalTopK, 20)}
        min={1}
        max={50}
        onChange={setMostNotes}
        onCommit={(value) => saving.mutate({ key: 'retrievalTopK', value })}
      />
      <Slider
        label={t('sem-minscore')}
        value={leastScore ?? numberOr(config?.retrievalMinScore, 0.3)}
        min={0}
        max={1}
        step={0.01}
        format={(value) => formatNumber(value, 2)}
        onChange={setLeastScore}
        onCommit={(value) => saving.mutate({ key: 'retrievalMinScore', value })}
      />
      {canRerank && (
        <SettingsRow
          leftContent={<SettingsRowLabel title={t('sem-rerank')} description={t('sem-rerank-desc')} />}
          rightContent={
            <Switch
              aria-label={t('sem-rerank')}
              isOn={config?.rerankEnabled === true}
              onChange={(value) => saving.mutate({ key: 'rerankEnabled', value })}
            />
          }
        />
      )}
      <SettingsRow
        leftContent={<SettingsRowLabel title={t('sem-reindex')} />}
        rightContent={
          <AsyncButton size="sm" isLoading={reindexing.isPending} onClick={() => reindexing.mutate()}>
            {t('sem-reindex')}
          </AsyncButton>
        }
      />
    </>
  )
})

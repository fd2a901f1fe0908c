import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { saveBlob } from '../../platform/saveBlob.ts'
import { useAskBeforeUnload } from '../../platform/useAskBeforeUnload.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { formatDate } from '../../texts/dates/formatDate.ts'
import { formatDigits } from '../../texts/dates/formatDigits.ts'
import { formatFirst } from '../../texts/formatList.ts'
import { joinSentences } from '../../texts/joinSentences.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { Calendar } from '../../ui/controls/calendar/Calendar.tsx'
import { SearchableSelect } from '../../ui/controls/fields/SearchableSelect.tsx'
import { BackAwareSelect } from '../../ui/controls/fields/Select.tsx'
import { BackAwarePopover } from '../../ui/controls/floating/Popover.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'
import { ImportProgressBar } from '../ImportProgressBar.tsx'
import { buildMarkdownExportZip, type ExportProgress } from './buildMarkdownExportZip.ts'
import { isExportCancelled } from './exportCancelled.ts'
import { fetchFile } from './fetchFile.ts'
import { isDeviceFull, patiently } from './patiently.ts'
import { clearOldFiles } from './storedFiles.ts'

/** Missing files listed in the message. More would not fit on the screen. */
const mostNamed = 10

type Scope = 'all' | 'tag' | 'date'

interface Range {
  from?: Date
  to?: Date
}

/** Whole days in the user's time zone. An incomplete range means no limits. */
function boundsOf({ from, to }: Range) {
  if (!from || !to) return {}
  const [start, end] = [new Date(from), new Date(to)]
  start.setHours(0, 0, 0, 0)
  end.setHours(23, 59, 59, 0)
  return { from: start.toISOString(), to: end.toISOString() }
}

/** Exports notes as a ZIP archive of Markdown files. */
export const ExportPanel = observer(function ExportPanel() {
  const { t } = useTranslation()
  const { note, tag } = useApiClient()
  const [scope, setScope] = useState<Scope>('all')
  const [tagPath, setTagPath] = useState<string | null>(null)
  const [range, setRange] = useState<Range>({})
  const [progress, setProgress] = useState<ExportProgress>()
  const running = useRef<AbortController>(undefined)
  const isExporting = progress !== undefined
  useAskBeforeUnload(isExporting)
  const paths = RootStore.Get(QuenzoStore).tagList.value?.pathTags ?? []

  useEffect(() => {
    void clearOldFiles()
    return () => {
      if (!running.current) return
      running.current.abort()
      RootStore.Get(ToastPlugin).error(translations.t('export-left'))
    }
  }, [])

  async function exportNotes() {
    const toasts = RootStore.Get(ToastPlugin)
    if (scope === 'tag' && !tagPath) return toasts.error(t('please-select-a-tag'))
    const bounds = { all: {}, tag: { tagPath: tagPath ?? undefined }, date: boundsOf(range) }[scope]
    const controller = new AbortController()
    running.current = controller
    const { signal } = controller
    setProgress({ phase: 'exporting', processed: 0, total: 0, percent: 0 })
    try {
      const { blob, count, missing, discard } = await buildMarkdownExportZip({
        fetchPage: (page) =>
          patiently(() => note.exportPage.query({ ...bounds, ...page }, { signal }), signal),
        fetchTags: () => patiently(() => tag.tree.query(undefined, { signal }), signal),
        fetchFile,
        signal,
        onProgress: setProgress,
      })
      if (count === 0) return toasts.error(t('no-notes-in-file'))
      const today = formatDate(new Date(), 'YYYY-MM-DD')
      void saveBlob(blob, `quenzo-export-${today}.zip`).then(discard)
      toasts.success(t('notes-exported', { count }))
      if (missing.length > 0) {
        toasts.error(t('export-missing-files', { files: formatFirst(missing, mostNamed) }))
      }
    } catch (error) {
      if (!isExportCancelled(error)) {
        const problem = isDeviceFull(error)
          ? t('export-device-full')
          : error instanceof Error && error.message
        toasts.error(problem || 'export failed')
      }
    } finally {
      if (running.current === controller) running.current = undefined
      setProgress(undefined)
    }
  }

  const day = (date: Date | undefined) => (date ? formatDigits(date) : '…')
  return (
    <SettingsCard icon="tabler:file-export" title={t('export')} description={t('export-page-description')}>
      <SettingsSection
        title={`${t('export')} · Markdown`}
        // Phones don't show the description of the page.
        description={joinSentences(t('export-notes-as-markdown'), t('export-leaves-out'))}
      >
        <SettingsRow
          leftContent={<SettingsRowLabel title={t('scope')} />}
          rightContent={
            <BackAwareSelect
              className="w-max min-w-56 max-w-full"
              aria-label={t('scope')}
              disabled={isExporting}
              value={scope}
              onValueChange={setScope}
              options={[
                { value: 'all', label: t('export-scope-all') },
                { value: 'tag', label: t('export-scope-tag') },
                { value: 'date', label: t('export-scope-date') },
              ]}
            />
          }
        />
        <SettingsRow
          hidden={scope !== 'tag'}
          leftContent={<SettingsRowLabel title={t('export-scope-tag')} />}
          rightContent={
            <SearchableSelect
              className="w-56 max-w-full"
              aria-label={t('tag')}
              placeholder={t('please-select-a-tag')}
              disabled={isExporting}
              items={paths}
              value={tagPath}
              onValueChange={setTagPath}
              textOf={String}
              emptyText={t('no-tag-found')}
            />
          }
        />
        <SettingsRow
          hidden={scope !== 'date'}
          leftContent={<SettingsRowLabel title={t('date-range')} />}
          rightContent={
            <BackAwarePopover
              align="end"
              aria-label={t('date-range')}
              trigger={
                <Button disabled={isExporting}>
                  {day(range.from)} – {day(range.to)}
                </Button>
              }
            >
              <Calendar
                mode="range"
                captionLayout="dropdown"
                // Otherwise a second click on the same day would clear the range, and all notes would be exported.
                required
                selected={{ from: range.from, to: range.to }}
                onSelect={setRange}
              />
            </BackAwarePopover>
          }
        />
        {progress && (
          <ImportProgressBar
            label={t(
              progress.phase === 'finalizing' ? 'export-progress-finalizing' : 'export-progress-active',
            )}
            detail={
              progress.total > 0
                ? t('export-progress-count', { processed: progress.processed, total: progress.total })
                : t('export-progress-preparing')
            }
            value={progress.percent}
          />
        )}
        <SettingsRow
          leftContent={<span className="settings-row-hint">{t('export-zip-description')}</span>}
          rightContent={
            <div className="flex gap-2">
              {isExporting && <Button onClick={() => running.current?.abort()}>{t('cancel')}</Button>}
              <AsyncButton
                variant="primary"
                isLoading={isExporting}
                disabled={isExporting}
                startContent={<Icon icon="tabler:download" width={18} />}
                onClick={exportNotes}
              >
                {t('export')}
              </AsyncButton>
            </div>
          }
        />
      </SettingsSection>
    </SettingsCard>
  )
})

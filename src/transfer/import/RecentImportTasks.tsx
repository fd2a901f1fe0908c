import type { ImportJob } from '../../contracts/transfer/importJob.ts'
import { formatPercent } from '../../texts/formatPercent.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { clampPercent } from '../ImportProgressBar.tsx'
import { ImportSourceIcon } from './ImportSourceIcon.tsx'
import { useImportJobs } from './importQueries.ts'
import { isRemoved } from './importRules.ts'
import { importSourceEntry, sourceText } from './importSources.ts'

export function RecentImportTasks({ onOpen }: { onOpen: (jobId: string) => void }) {
  const { t } = useTranslation()
  const { data: jobs = [] } = useImportJobs()
  if (jobs.length === 0) return null
  const statusOf = (job: ImportJob) => t(isRemoved(job) ? 'trash' : `import-status-${job.status}`)
  return (
    <section className="settings-section">
      <h2>{t('import-recent-tasks')}</h2>
      <div className="settings-rows">
        {jobs.map((job) => (
          <button key={job.id} type="button" className="import-task" onClick={() => onOpen(job.id)}>
            <span className="import-tile">
              <ImportSourceIcon source={importSourceEntry(job.source)} size={20} />
            </span>
            <span className="min-w-0 flex-1">
              <span className="block truncate font-medium">{sourceText(t, job.source, 'label')}</span>
              <span className="import-hint">
                {t('notes-count', { count: job.detectedNoteCount })} · {statusOf(job)}
              </span>
            </span>
            {!isRemoved(job) && (
              <span className="text-muted tabular-nums">{formatPercent(clampPercent(job.progress))}</span>
            )}
            <Icon icon="tabler:chevron-right" width={16} className="text-muted" />
          </button>
        ))}
      </div>
    </section>
  )
}

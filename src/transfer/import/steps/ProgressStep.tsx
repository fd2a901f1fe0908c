import type { ImportJob, ImportStatus } from '../../../contracts/transfer/importJob.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import { PageLink } from '../../../ui/controls/PageLink.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { ImportProgressBar } from '../../ImportProgressBar.tsx'
import type { ImportActions } from '../importQueries.ts'
import { isActive, isRemoved, reasonFor } from '../importRules.ts'
import { DeleteImportButton } from './DeleteImportButton.tsx'

interface Look {
  icon: string
  color?: string
  title: string
  /** Translation key of the progress bar. Its detail has "-detail" appended. */
  progress: string
}

const running: Look = {
  icon: 'tabler:cloud-upload',
  title: 'importing-background',
  progress: 'import-progress-active',
}

const looks: Partial<Record<ImportStatus, Look>> = {
  COMPLETED: {
    icon: 'tabler:circle-check',
    color: 'text-success',
    title: 'import-completed',
    progress: 'import-progress-complete',
  },
  FAILED: {
    icon: 'tabler:alert-circle',
    color: 'text-warning',
    title: 'import-failed',
    progress: 'import-progress-failed',
  },
  CANCELLED: { icon: 'tabler:x', title: 'import-cancelled', progress: 'import-progress-cancelled' },
}

export function ProgressStep({ job, actions }: { job: ImportJob; actions: ImportActions }) {
  const { t } = useTranslation()
  if (isRemoved(job)) {
    return (
      <div className="import-box">
        <Icon icon="tabler:trash" width={22} />
        <strong>{t('imported-notes-in-trash')}</strong>
      </div>
    )
  }
  const { icon, color, title, progress } = looks[job.status] ?? running
  const { importedNoteCount, skippedNoteCount, detectedNoteCount, importedAssetCount, detectedAssetCount } =
    job
  const counts = [
    t('label-and-value', {
      label: t('notes'),
      value: `${importedNoteCount + skippedNoteCount}/${detectedNoteCount}`,
    }),
    t('label-and-value', {
      label: t('attachments'),
      // Those of skipped notes are here, too: "0/5" would look as if they were missing.
      value: skippedNoteCount > 0 ? importedAssetCount : `${importedAssetCount}/${detectedAssetCount}`,
    }),
    ...(skippedNoteCount > 0 ? [t('import-skipped-count', { count: skippedNoteCount })] : []),
  ].join(' · ')
  const importedCount = importedNoteCount + importedAssetCount
  const isCompleted = job.status === 'COMPLETED'
  const reason = isCompleted ? reasonFor(job) : undefined
  const { retry, cancel } = actions
  return (
    <>
      <div className="import-box">
        <Icon icon={icon} width={22} className={color} />
        <strong>{t(title)}</strong>
        <span className="import-hint">
          {job.status === 'CANCELLED'
            ? t(importedCount > 0 ? 'import-cancelled-copy' : 'import-left-nothing')
            : counts}
        </span>
        {reason && <span className="text-warning">{t(reason)}</span>}
        <div className="w-full">
          <ImportProgressBar label={t(progress)} detail={t(`${progress}-detail`)} value={job.progress} />
        </div>
      </div>
      <div className="import-actions">
        {job.status === 'FAILED' && (
          <AsyncButton
            variant="primary"
            isLoading={retry.isPending}
            onClick={() => retry.mutate({ jobId: job.id })}
          >
            {t('retry')}
          </AsyncButton>
        )}
        {/* The start page lists short notes only, and most imported ones are long. */}
        {isCompleted && (
          <PageLink className="button" data-variant="primary" to="/all">
            {t('total')}
          </PageLink>
        )}
        <DeleteImportButton job={job} actions={actions} />
        {isActive(job) && (
          <AsyncButton isLoading={cancel.isPending} onClick={() => cancel.mutate({ jobId: job.id })}>
            {t('cancel')}
          </AsyncButton>
        )}
      </div>
    </>
  )
}

import type { ImportJob } from '../../../contracts/transfer/importJob.ts'
import type { ImportSource } from '../../../contracts/transfer/importSources.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton, Button } from '../../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { ImportProgressBar } from '../../ImportProgressBar.tsx'
import { FilePicker } from '../FilePicker.tsx'
import { ImportSourceIcon } from '../ImportSourceIcon.tsx'
import type { ImportActions } from '../importQueries.ts'
import { classifyImportError, isActive, reasonFor } from '../importRules.ts'
import { type SourceWithIcon, sourceText } from '../importSources.ts'
import { TechnicalDetails } from '../TechnicalDetails.tsx'
import { DeleteImportButton } from './DeleteImportButton.tsx'

interface ScanStepProps {
  job: ImportJob | undefined
  source: SourceWithIcon | undefined
  isUploading: boolean
  percent: number
  actions: ImportActions
  onResume: (file: File) => void
  /** Leads back to the choice of program and archive. */
  onChooseAgain: (source: ImportSource) => void
}

/** Progress of upload and scan, or why they have stopped. */
export function ScanStep({
  job,
  source,
  isUploading,
  percent,
  actions,
  onResume,
  onChooseAgain,
}: ScanStepProps) {
  const { t } = useTranslation()
  const isStopped = job !== undefined && !isActive(job)
  return (
    <>
      {isStopped ? (
        <StoppedScan job={job} actions={actions} />
      ) : isUploading || job?.status === 'UPLOADING' ? (
        <div className="import-box">
          <ImportSourceIcon source={source} size={22} />
          <strong>{t('import-uploading')}</strong>
          <span className="import-hint">{t('keep-open-during-upload-short')}</span>
          <div className="w-full">
            <ImportProgressBar
              label={t('upload-progress')}
              value={isUploading ? percent : (job?.progress ?? 0)}
            />
          </div>
        </div>
      ) : (
        <div className="import-box">
          <LoadingIcon size={22} />
          <strong>{t('scanning-import')}</strong>
          <span className="import-hint">{t('safe-to-close')}</span>
        </div>
      )}
      {isStopped && (
        <div className="import-actions">
          <Button variant="primary" onClick={() => onChooseAgain(job.source)}>
            {t('select-export-package')}
          </Button>
          <DeleteImportButton job={job} actions={actions} />
        </div>
      )}
      {job && isActive(job) && (
        <div className="import-actions">
          {job.status === 'UPLOADING' && !isUploading && (
            <FilePicker source={job.source} onPick={onResume}>
              {(open) => (
                <AsyncButton
                  variant="primary"
                  startContent={<Icon icon="tabler:upload" width={16} />}
                  onClick={open}
                >
                  {t('resume-upload')}
                </AsyncButton>
              )}
            </FilePicker>
          )}
          <AsyncButton
            isLoading={actions.cancel.isPending}
            onClick={() => actions.cancel.mutate({ jobId: job.id })}
          >
            {t('cancel')}
          </AsyncButton>
        </div>
      )}
    </>
  )
}

function StoppedScan({ job, actions }: { job: ImportJob; actions: ImportActions }) {
  const { t } = useTranslation()
  const reason = reasonFor(job)
  const isFailed = job.status === 'SCAN_FAILED'
  const isTooLarge = job.status === 'BLOCKED_EXPANDED_SIZE'
  const scanAgain = isTooLarge ? actions.recheck : actions.retryScan
  return (
    <div role="alert" className="import-box">
      <Icon icon="tabler:alert-circle" width={22} className="text-danger" />
      <strong>{t(isFailed ? 'scan-not-completed' : `import-status-${job.status}`)}</strong>
      {isFailed && (
        <span className="import-hint">{t(classifyImportError(job.errorCode ?? 'SCAN_FAILED'))}</span>
      )}
      {reason && <span>{t(reason)}</span>}
      {job.errorCode === 'SCAN_FAILED_NO_NOTES' && (
        <span>{t('import-format-required', { format: sourceText(t, job.source, 'format') })}</span>
      )}
      {isFailed && job.errorCode && <TechnicalDetails>{job.errorCode}</TechnicalDetails>}
      {(isFailed || isTooLarge) && (
        <AsyncButton
          size="sm"
          isLoading={scanAgain.isPending}
          onClick={() => scanAgain.mutate({ jobId: job.id })}
        >
          {t('retry-scan')}
        </AsyncButton>
      )}
    </div>
  )
}

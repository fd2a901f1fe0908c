import { useState } from 'react'
import type { ImportJob } from '../../../contracts/transfer/importJob.ts'
import type { ImportSource } from '../../../contracts/transfer/importSources.ts'
import { errorMessage } from '../../../stores/state/CallState.ts'
import { formatBytes } from '../../../stores/toasts/uploadProgress.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useJobUpdate } from '../importQueries.ts'
import { matchImportFormat, sourceText } from '../importSources.ts'
import { isArchiveOfJob } from './archiveOfJob.ts'
import { endUpload, runningUploads, showUpload } from './runningUploads.ts'
import { uploadImportArchive } from './uploadImportArchive.ts'

interface UploadOptions {
  maxArchiveBytes: string
  /** The job that the wizard shows. */
  jobId: string | undefined
  onJob: (jobId: string) => void
  /** Called with true when an upload starts, and with false if it fails before the job is created. */
  onBegun: (hasBegun: boolean) => void
}

/** Validates and uploads archives. Call it in an observer. */
export function useImportUpload({ maxArchiveBytes, jobId, onJob, onBegun }: UploadOptions) {
  const { t } = useTranslation()
  const update = useJobUpdate()
  const [error, setError] = useState<string>()
  /** Why the file wasn't taken, in the user's words. */
  const [refusal, setRefusal] = useState<string>()
  const [isStarting, setStarting] = useState(false)

  function refusalOf(file: File, source: ImportSource, job?: ImportJob): string | undefined {
    if (file.size === 0 || !matchImportFormat(source, file.name)) {
      return t('import-format-required', { format: sourceText(t, source, 'format') })
    }
    if (file.size > Number(maxArchiveBytes)) {
      return t('import-archive-too-large', { size: formatBytes(Number(maxArchiveBytes)) })
    }
    if (job && !isArchiveOfJob(job, file)) return t('import-resume-file-mismatch')
  }

  async function start(file: File, source: ImportSource, job?: ImportJob) {
    const refused = refusalOf(file, source, job)
    setRefusal(refused)
    setError(undefined)
    if (refused) return
    onBegun(true)
    setStarting(true)
    let created = job?.id
    try {
      const uploaded = await uploadImportArchive(file, {
        source,
        existingJobId: job?.id,
        onJobCreated({ id }) {
          created = id
          showUpload(id, 0)
          onJob(id)
          setStarting(false)
        },
        onProgress: (percent) => created && showUpload(created, percent),
      })
      // Until the next poll, the job would seem to wait for its archive.
      await update.onSuccess(uploaded)
    } catch (failure) {
      setError(errorMessage(failure) || 'IMPORT_UPLOAD_FAILED')
      if (!created) onBegun(false)
    } finally {
      if (created) endUpload(created)
      setStarting(false)
    }
  }

  const percent = jobId ? runningUploads.get(jobId) : undefined
  return {
    start,
    error,
    refusal,
    isUploading: isStarting || percent !== undefined,
    percent: percent ?? 0,
  }
}

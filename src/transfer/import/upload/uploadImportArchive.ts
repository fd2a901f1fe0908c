import { TRPCClientError } from '@trpc/client'
import { type ImportJob, importPartSize } from '../../../contracts/transfer/importJob.ts'
import type { ImportSource } from '../../../contracts/transfer/importSources.ts'
import { randomUuid } from '../../../platform/randomUuid.ts'
import { sleep } from '../../../platform/sleep.ts'
import { timeZone } from '../../../platform/timeZone.ts'
import { trackEvent } from '../../../transport/analytics.ts'
import { createApiClient } from '../../../transport/api.tsx'
import { apiUrl } from '../../../transport/apiOrigin.ts'
import { matchImportFormat } from '../importSources.ts'
import { forgetArchive, rememberArchive } from './archiveOfJob.ts'
import { putImportPart } from './putImportPart.ts'

interface UploadOptions {
  source: ImportSource
  /** Resumes the upload of this job. */
  existingJobId?: string
  /** Called before any part is sent. */
  onJobCreated?: (job: Pick<ImportJob, 'id'>) => void
  /** In percent. */
  onProgress?: (percent: number) => void
  signal?: AbortSignal
}

/** Signed URLs per request. */
const batchSize = 20

/** Milliseconds between two attempts: together enough for a change of networks. */
const pauses = [500, 1000, 2000, 4000, 8000, 15_000]

/** While the service restarts, a gateway answers in its place. */
const isLost = (error: unknown) =>
  error instanceof TypeError ||
  (error instanceof TRPCClientError && !error.data) ||
  (error instanceof Error && /^UPLOAD_PART_FAILED_50[234]$/.test(error.message))

/** Repeats a request for as long as the connection is lost, but not forever. */
async function persistently<Answer>(request: () => Promise<Answer>): Promise<Answer> {
  for (const pause of pauses) {
    try {
      return await request()
    } catch (error) {
      if (!isLost(error)) throw error
    }
    await sleep(pause)
  }
  return request()
}

/** Uploads an archive in parts, and skips those that the service already has. */
export async function uploadImportArchive(file: File, options: UploadOptions): Promise<ImportJob> {
  const properties = { source: options.source, archiveBytes: file.size }
  trackEvent('import_upload_started', properties)
  try {
    const job = await sendArchive(file, options)
    trackEvent('import_upload_completed', properties)
    return job
  } catch (error) {
    trackEvent('import_upload_failed', properties)
    throw error
  }
}

async function sendArchive(
  file: File,
  { source, existingJobId, onJobCreated, onProgress, signal }: UploadOptions,
): Promise<ImportJob> {
  const format = matchImportFormat(source, file.name)
  if (!format) throw new Error('INVALID_ARCHIVE')
  const { import: imports } = createApiClient()
  const { job, partSize, partCount } = existingJobId
    ? {
        job: { id: existingJobId },
        partSize: importPartSize,
        partCount: Math.ceil(file.size / importPartSize),
      }
    : await imports.createUpload.mutate({
        clientRequestId: randomUuid(),
        source,
        fileName: file.name,
        archiveSize: String(file.size),
        contentType: format.contentType,
        timeZone: timeZone(),
      })
  const jobId = job.id
  rememberArchive(jobId, file)
  onJobCreated?.(job)

  const held = await imports.uploadedParts.query({ jobId })
  const parts = held.map(({ partNumber, etag }) => ({ partNumber, etag }))
  const known = new Set(held.map(({ partNumber }) => partNumber))
  let sent = held.reduce((sum, { size = partSize }) => sum + size, 0)
  for (let first = 1; first <= partCount; first += batchSize) {
    const length = Math.min(batchSize, partCount - first + 1)
    const missing = Array.from({ length }, (_, index) => first + index).filter((number) => !known.has(number))
    if (missing.length === 0) continue
    const signed = await persistently(() => imports.signParts.mutate({ jobId, partNumbers: missing }))
    for (const { partNumber, url } of signed) {
      const start = (partNumber - 1) * partSize
      const body = file.slice(start, Math.min(file.size, start + partSize))
      const fallbackUrl = apiUrl(`/api/import-upload/${jobId}/parts/${partNumber}`)
      const part = { directUrl: apiUrl(url), fallbackUrl, body, signal }
      parts.push({ partNumber, etag: await persistently(() => putImportPart(part)) })
      sent += body.size
      onProgress?.(Math.min(100, Math.round((sent / file.size) * 100)))
    }
  }
  parts.sort((a, b) => a.partNumber - b.partNumber)
  const completed = await persistently(() => imports.completeUpload.mutate({ jobId, parts }))
  forgetArchive(jobId)
  return completed
}

import type { ImportJob, ImportStatus } from '../../contracts/transfer/importJob.ts'

export type WizardStep = 1 | 2 | 3 | 4

const activeImportStatuses: ReadonlySet<ImportStatus> = new Set<ImportStatus>([
  'UPLOADING',
  'SCAN_QUEUED',
  'SCANNING',
  'IMPORT_QUEUED',
  'IMPORTING',
])

/** Whether the service is still processing the job. */
export const isActive = ({ status }: Pick<ImportJob, 'status'>) => activeImportStatuses.has(status)

const steps: Partial<Record<ImportStatus, WizardStep>> = {
  READY: 3,
  IMPORT_QUEUED: 4,
  IMPORTING: 4,
  COMPLETED: 4,
  FAILED: 4,
  CANCELLED: 4,
}

export const wizardStepFor = (job: Pick<ImportJob, 'status'> | undefined, own: WizardStep): WizardStep =>
  job ? (steps[job.status] ?? 2) : own

/** Returns a translation key. */
export function classifyImportError(error: string): string {
  if (/UPLOAD_PART_FAILED|UPLOAD_ETAG_MISSING|Failed to fetch/i.test(error)) return 'import-upload-error'
  if (/DISPATCH_FAILED|SCAN_FAILED/i.test(error)) return 'import-scan-error'
  return 'import-operation-error'
}

/** Whether the imported notes were moved to the recycle bin. Such an import has the status of a cancelled one. */
export const isRemoved = ({ errorCode }: Pick<ImportJob, 'errorCode'>) => errorCode === 'IMPORT_REMOVED'

const reasons: Record<string, string> = {
  BLOCKED_ARCHIVE_SIZE: 'import-reason-archive-size',
  BLOCKED_EXPANDED_SIZE: 'import-reason-expanded-size',
  EXPIRED: 'import-reason-expired',
  IMPORT_INCOMPLETE: 'import-reason-incomplete',
  SCAN_FAILED_PASSWORD: 'import-reason-password',
  SCAN_FAILED_NO_NOTES: 'import-reason-no-notes',
  SCAN_FAILED_UNREADABLE: 'import-reason-unreadable',
}

/** Translation key of the reason for a failed scan or an incomplete import, if known. */
export const reasonFor = ({ status, errorCode }: Pick<ImportJob, 'status' | 'errorCode'>) =>
  reasons[status] ?? reasons[errorCode ?? '']

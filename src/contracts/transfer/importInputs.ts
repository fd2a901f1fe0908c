import { z } from 'zod'
import { IMPORT_SOURCES } from './importSources.ts'

/** A text, because an archive may have more bytes than a number can count. */
const byteCount = z.string().regex(/^[1-9]\d*$/, 'must be a positive byte count')
const partNumber = z.number().int().min(1).max(10_000)
const jobId = z.uuid()
const byJob = z.object({ jobId })

const days = z.number().int().min(1).max(365)

export const importLimits = z
  .object({
    importMaxArchiveBytes: byteCount,
    importMaxExpandedBytes: byteCount,
    importUndoDays: days,
    importBlockedRetentionDays: days,
  })
  .refine(
    ({ importMaxArchiveBytes, importMaxExpandedBytes }) =>
      BigInt(importMaxExpandedBytes) >= BigInt(importMaxArchiveBytes),
    { message: 'must be at least the archive limit', path: ['importMaxExpandedBytes'] },
  )

export const importInputs = {
  createUpload: z.object({
    clientRequestId: z.string().trim().min(8).max(128),
    source: z.enum(IMPORT_SOURCES.map(({ source }) => source)),
    fileName: z.string().trim().min(1).max(255),
    archiveSize: byteCount,
    contentType: z.enum(['application/zip', 'application/xml', 'application/json']),
    /** Older clients don't name it. */
    timeZone: z.string().max(64).optional(),
  }),

  detail: byJob,
  uploadedParts: byJob,
  retry: byJob,
  recheck: byJob,
  retryScan: byJob,
  deleteImportedData: byJob,
  restoreImportedData: byJob,
  cancel: byJob,

  signParts: z.object({ jobId, partNumbers: z.array(partNumber).min(1).max(100) }),

  completeUpload: z.object({
    jobId,
    parts: z
      .array(z.object({ partNumber, etag: z.string().min(1).max(256) }))
      .min(1)
      .max(10_000),
  }),

  confirm: z
    .object({
      jobId,
      folderMode: z.enum(['NESTED_TAGS', 'FLATTEN', 'ROOT_TAG']).default('NESTED_TAGS'),
      rootTagPath: z.string().trim().min(1).max(512).nullable().default(null),
      duplicatePolicy: z.enum(['SKIP', 'MANUAL']).default('SKIP'),
    })
    .refine(({ folderMode, rootTagPath }) => folderMode !== 'ROOT_TAG' || rootTagPath !== null, {
      message: 'required',
      path: ['rootTagPath'],
    })
    .refine(({ rootTagPath }) => !rootTagPath || !/^\/|\/$|\/\//.test(rootTagPath), {
      message: 'invalid tag path',
      path: ['rootTagPath'],
    }),
}

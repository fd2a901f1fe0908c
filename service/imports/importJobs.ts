import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { ImportJob, ImportStatus } from '../../src/contracts/transfer/importJob.ts'
import type { Database } from '../database/openDatabase.ts'
import type { ImportJobTable } from './importTables.ts'

const jobs = (database: Database, ownerId: string) =>
  database
    .selectFrom('importJob')
    .selectAll()
    .select(
      sql<number>`(SELECT coalesce(sum(size), 0) FROM importPart WHERE jobId = importJob.id)`.as('arrived'),
    )
    .where('ownerId', '=', ownerId)

function progressOf(job: ImportJobTable, arrived: number): number {
  if (job.status === 'COMPLETED') return 100
  if (job.status === 'UPLOADING') return Math.floor((arrived / Number(job.archiveSize)) * 100)
  const done = job.importedNoteCount + job.skippedNoteCount + job.importedAssetCount
  const all = job.detectedNoteCount + job.detectedAssetCount
  return all === 0 ? 0 : Math.min(99, Math.floor((done / all) * 100))
}

const toJob = ({ arrived, ...job }: ImportJobTable & { arrived: number }): ImportJob => ({
  id: job.id,
  source: job.source,
  status: job.status,
  errorCode: job.errorCode,
  archiveSize: job.archiveSize,
  expandedBytes: String(job.expandedBytes),
  detectedNoteCount: job.detectedNoteCount,
  detectedAssetCount: job.detectedAssetCount,
  importedNoteCount: job.importedNoteCount,
  skippedNoteCount: job.skippedNoteCount,
  importedAssetCount: job.importedAssetCount,
  progress: progressOf(job, arrived),
})

/** Newest first. */
export const listJobs = async (database: Database, ownerId: string): Promise<ImportJob[]> =>
  (await jobs(database, ownerId).orderBy('createdAt', 'desc').limit(50).execute()).map(toJob)

export async function readJob(database: Database, ownerId: string, id: string): Promise<ImportJob> {
  const job = await jobs(database, ownerId).where('id', '=', id).executeTakeFirst()
  if (!job) throw new TRPCError({ code: 'NOT_FOUND', message: 'This import does not exist.' })
  return toJob(job)
}

/** Updates a job if it still has one of the expected statuses. Returns whether it did. */
export async function moveJob(
  database: Database,
  id: string,
  from: readonly ImportStatus[],
  change: Partial<Omit<ImportJobTable, 'id' | 'ownerId'>>,
): Promise<boolean> {
  const { numUpdatedRows } = await database
    .updateTable('importJob')
    .set({ ...change, changedAt: Date.now() })
    .where('id', '=', id)
    .where('status', 'in', [...from])
    .executeTakeFirstOrThrow()
  return numUpdatedRows > 0n
}

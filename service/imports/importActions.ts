import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { importInputs } from '../../src/contracts/transfer/importInputs.ts'
import type { ImportJob, ImportStatus } from '../../src/contracts/transfer/importJob.ts'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { returnToFolders } from '../files/restoreFiles.ts'
import type { ImportRunner } from './ImportRunner.ts'
import { moveJob, readJob } from './importJobs.ts'
import type { ImportJobTable } from './importTables.ts'

export interface ImportContext {
  database: Database
  imports: ImportRunner
  userId: string
}

/** Fails if the job's status has changed, for example by a double click or in another tab. */
async function move(
  { database, imports, userId }: ImportContext,
  jobId: string,
  from: readonly ImportStatus[],
  change: Partial<ImportJobTable>,
): Promise<ImportJob> {
  await readJob(database, userId, jobId)
  if (!(await moveJob(database, jobId, from, change))) {
    throw new TRPCError({ code: 'CONFLICT', message: 'This import has gone on meanwhile.' })
  }
  imports.wake()
  return readJob(database, userId, jobId)
}

export const confirmImport = (
  context: ImportContext,
  { jobId, ...choice }: z.output<typeof importInputs.confirm>,
) => move(context, jobId, ['READY'], { status: 'IMPORT_QUEUED', ...choice })

export const retryImport = (context: ImportContext, jobId: string) =>
  move(context, jobId, ['FAILED'], { status: 'IMPORT_QUEUED' })

export const retryScan = (context: ImportContext, jobId: string) =>
  move(context, jobId, ['SCAN_FAILED'], { status: 'SCAN_QUEUED' })

/** Scans an archive again that was too large when unpacked: the limit may be higher by now. */
export const recheckImport = (context: ImportContext, jobId: string) =>
  move(context, jobId, ['BLOCKED_EXPANDED_SIZE'], { status: 'SCAN_QUEUED' })

const cancellable: ImportStatus[] = ['UPLOADING', 'SCAN_QUEUED', 'SCANNING', 'IMPORT_QUEUED', 'IMPORTING']

/** Notes that were imported already stay. */
export async function cancelImport(context: ImportContext, jobId: string) {
  const job = await move(context, jobId, cancellable, { status: 'CANCELLED' })
  await context.imports.end(jobId)
  return job
}

/** An import that failed has brought a part, and expires later. */
const ended: ImportStatus[] = ['COMPLETED', 'CANCELLED', 'FAILED', 'EXPIRED']

/** Moves imported notes to the trash, and imported files that belong to no note. */
export const deleteImportedData = (context: ImportContext, jobId: string) =>
  // Atomic, because the job offers this only once.
  context.database.transaction().execute(async (database) => {
    const nothing = { importedNoteCount: 0, skippedNoteCount: 0, importedAssetCount: 0 }
    const { status, errorCode, importedNoteCount, skippedNoteCount, importedAssetCount } = await readJob(
      database,
      context.userId,
      jobId,
    )
    const before = { status, errorCode, importedNoteCount, skippedNoteCount, importedAssetCount }
    const job = await move({ ...context, database }, jobId, errorCode === 'IMPORT_REMOVED' ? [] : ended, {
      status: 'CANCELLED',
      errorCode: 'IMPORT_REMOVED',
      ...nothing,
    })
    const imported = database.selectFrom('importedNote').select('noteId').where('jobId', '=', jobId)
    const notes = await database
      .updateTable('note')
      .set({ trashed: true })
      .where('id', 'in', imported)
      .where('trashed', '=', 0)
      .returning('id')
      .execute()
    const importedFiles = database.selectFrom('importedFile').select('fileId').where('jobId', '=', jobId)
    const files = await database
      .updateTable('file')
      .set({ trashed: true })
      .where('id', 'in', importedFiles)
      .where('noteId', 'is', null)
      .where('trashed', '=', 0)
      .returning('id')
      .execute()
    await database
      .insertInto('removedImport')
      .values({
        jobId,
        jobJson: JSON.stringify(before),
        noteIdsJson: JSON.stringify(notes.map(({ id }) => id)),
        fileIdsJson: JSON.stringify(files.map(({ id }) => id)),
      })
      .execute()
    return job
  })

/** Takes that back. What lay in the trash before stays there. */
export const restoreImportedData = (context: ImportContext, jobId: string) =>
  context.database.transaction().execute(async (database) => {
    await readJob(database, context.userId, jobId)
    const removed = await database
      .deleteFrom('removedImport')
      .where('jobId', '=', jobId)
      .returningAll()
      .executeTakeFirst()
    // Sent again after a lost answer.
    if (!removed) return readJob(database, context.userId, jobId)
    const among = (ids: string) => database.selectFrom(listed(JSON.parse(ids))).select('value')
    await database
      .updateTable('note')
      .set({ trashed: false })
      .where('id', 'in', among(removed.noteIdsJson))
      .execute()
    const files = await database
      .updateTable('file')
      .set({ trashed: false })
      .where('id', 'in', among(removed.fileIdsJson))
      .returning(['id', 'deletedFolder'])
      .execute()
    await returnToFolders(database, context.userId, files)
    return move({ ...context, database }, jobId, ['CANCELLED'], JSON.parse(removed.jobJson))
  })

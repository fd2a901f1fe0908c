import { createHash, randomUUID } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import type { IncomingMessage } from 'node:http'
import { Transform } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { importInputs } from '../../src/contracts/transfer/importInputs.ts'
import {
  type ImportUploadSession,
  importPartSize,
  type UploadedPart,
} from '../../src/contracts/transfer/importJob.ts'
import { isDiskFull, withDiskReserve } from '../database/diskReserve.ts'
import type { Database } from '../database/openDatabase.ts'
import { answerMessage, type Handler } from '../http/answers.ts'
import { refusal } from '../http/refusal.ts'
import { archiveRulesOf } from './archive/archiveRules.ts'
import type { ImportRunner } from './ImportRunner.ts'
import type { ImportContext } from './importActions.ts'
import { moveJob, readJob } from './importJobs.ts'

const partCountOf = (archiveSize: number) => Math.ceil(archiveSize / importPartSize)

const partPath = (jobId: string, partNumber: number) => `/api/import-upload/${jobId}/parts/${partNumber}`

export async function createUpload(
  { database, imports, userId: ownerId, language }: ImportContext & { language?: string },
  { clientRequestId, source, archiveSize, timeZone }: z.output<typeof importInputs.createUpload>,
): Promise<ImportUploadSession> {
  if (!archiveRulesOf(source)) throw refusal('Archives of this program cannot be imported here.')
  const isTooLarge = BigInt(archiveSize) > BigInt(Math.min(imports.maxArchiveBytes, imports.folder.room()))
  const now = Date.now()
  const chosen = await database
    .selectFrom('config')
    .select('valueJson')
    .where('ownerId', '=', ownerId)
    .where('key', '=', 'language')
    .executeTakeFirst()
  await database
    .insertInto('importJob')
    .orIgnore()
    .values({
      id: randomUUID(),
      ownerId,
      clientRequestId,
      source,
      status: isTooLarge ? 'BLOCKED_ARCHIVE_SIZE' : 'UPLOADING',
      errorCode: null,
      archiveSize,
      expandedBytes: 0,
      detectedNoteCount: 0,
      detectedAssetCount: 0,
      importedNoteCount: 0,
      skippedNoteCount: 0,
      importedAssetCount: 0,
      folderMode: 'NESTED_TAGS',
      rootTagPath: null,
      duplicatePolicy: 'SKIP',
      timeZone: timeZone ?? null,
      languages: [chosen?.valueJson, language].join().slice(0, 200),
      createdAt: now,
      changedAt: now,
    })
    .execute()
  const { id } = await database
    .selectFrom('importJob')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('clientRequestId', '=', clientRequestId)
    .executeTakeFirstOrThrow()
  if (!isTooLarge) imports.folder.create(id)
  const job = await readJob(database, ownerId, id)
  return { job, partSize: importPartSize, partCount: partCountOf(Number(job.archiveSize)) }
}

export async function uploadedParts(
  database: Database,
  ownerId: string,
  jobId: string,
): Promise<UploadedPart[]> {
  await readJob(database, ownerId, jobId)
  return database
    .selectFrom('importPart')
    .select(['partNumber', 'etag', 'size'])
    .where('jobId', '=', jobId)
    .orderBy('partNumber')
    .execute()
}

async function uploadingJob(database: Database, ownerId: string, jobId: string) {
  const job = await readJob(database, ownerId, jobId)
  if (job.status !== 'UPLOADING') throw refusal('This import takes no more parts.')
  return job
}

/** Paths on the API origin, authenticated by the session. */
export async function signParts(
  database: Database,
  ownerId: string,
  { jobId, partNumbers }: z.output<typeof importInputs.signParts>,
) {
  await uploadingJob(database, ownerId, jobId)
  return partNumbers.map((partNumber) => ({ partNumber, url: partPath(jobId, partNumber) }))
}

export async function completeUpload(
  database: Database,
  imports: ImportRunner,
  ownerId: string,
  { jobId, parts }: z.output<typeof importInputs.completeUpload>,
) {
  const job = await readJob(database, ownerId, jobId)
  if (job.status === 'UPLOADING') {
    const held = await uploadedParts(database, ownerId, jobId)
    const etags = new Map(parts.map(({ partNumber, etag }) => [partNumber, etag]))
    const isWhole =
      held.length === partCountOf(Number(job.archiveSize)) &&
      held.every(({ partNumber, etag }) => etags.get(partNumber) === etag)
    if (!isWhole) throw refusal('Parts of this archive are missing.')
    await moveJob(database, jobId, ['UPLOADING'], { status: 'SCAN_QUEUED' })
    imports.wake()
  }
  return readJob(database, ownerId, jobId)
}

interface UploadRoute {
  database: Database
  imports: ImportRunner
  userIdOf: (request: IncomingMessage) => Promise<string | undefined>
}

/** Receives one part of an archive and writes it at its offset. */
export function importUploadRoute({ database, imports, userIdOf }: UploadRoute): Handler {
  return async (request, response, url) => {
    const ownerId = await userIdOf(request)
    if (!ownerId) return answerMessage(response, 401, 'Unauthorized')
    const [, jobId = '', number] =
      /^\/api\/import-upload\/([\w-]+)\/parts\/(\d{1,5})$/.exec(url.pathname) ?? []
    const partNumber = Number(number)
    const job = await uploadingJob(database, ownerId, jobId).catch((error) => {
      if (!(error instanceof TRPCError)) throw error
    })
    const rest = job ? Number(job.archiveSize) - (partNumber - 1) * importPartSize : 0
    if (request.method !== 'PUT' || partNumber < 1 || rest <= 0) {
      return answerMessage(response, 409, 'This import takes no such part.')
    }

    const expected = Math.min(rest, importPartSize)
    const hash = createHash('md5')
    let size = 0
    const check = new Transform({
      transform(chunk: Buffer, _encoding, done) {
        size += chunk.length
        hash.update(chunk)
        done(size > expected ? new Error('too long') : null, chunk)
      },
    })
    const start = (partNumber - 1) * importPartSize
    const archive = imports.folder.archiveOf(jobId)
    // The row of the part survives a power cut, and its sender would skip it.
    const writing = createWriteStream(archive, { flags: 'r+', start, flush: true })
    const failure = await pipeline(request, check, writing).catch((error) => error)
    // Nobody reads the rest of the part, and the next request would wait behind it.
    if (failure) response.setHeader('connection', 'close')
    if (isDiskFull(failure)) {
      console.error(failure)
      // What has arrived would keep everybody from writing.
      await withDiskReserve(() => moveJob(database, jobId, ['UPLOADING'], { status: 'BLOCKED_ARCHIVE_SIZE' }))
      await imports.end(jobId)
      return answerMessage(response, 507, 'The service has no room left for this archive')
    }
    if (failure || size !== expected) return answerMessage(response, 400, 'This part has not arrived whole.')
    const etag = `"${hash.digest('hex')}"`
    const isKept = await database.transaction().execute(async (transaction) => {
      // The job may have been cancelled in the meantime.
      if (!(await moveJob(transaction, jobId, ['UPLOADING'], {}))) return false
      await transaction.replaceInto('importPart').values({ jobId, partNumber, etag, size }).execute()
      return true
    })
    if (!isKept) return answerMessage(response, 409, 'This import takes no such part.')
    response.writeHead(200, { etag }).end()
  }
}

import { on } from 'node:events'
import { setImmediate } from 'node:timers/promises'
import { Worker } from 'node:worker_threads'
import type { ImportStatus } from '../../src/contracts/transfer/importJob.ts'
import { withDiskReserve, withoutDiskReserve } from '../database/diskReserve.ts'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { logError } from '../http/logError.ts'
import type { Settings } from '../settings.ts'
import { ImportFolder } from './ImportFolder.ts'
import { ImportWriter, JobStopped } from './ImportWriter.ts'
import { moveJob } from './importJobs.ts'
import type { ImportJobTable } from './importTables.ts'
import type { ArchiveMessage, ArchiveTask } from './messages.ts'

const [hour, day] = [3_600_000, 86_400_000]

/** Days until an unconfirmed, refused or failed import is deleted. */
export const waitingDays = 7

/** Milliseconds until an interrupted job is retried, for example after a full disk. */
const retryDelay = 60_000

/** Milliseconds for the reading in one run: archives can be made so that it never ends, and everybody else waits. */
const patienceFor = (archiveBytes: number) => 600_000 + (archiveBytes / 100_000_000) * 60_000

const scanning: ImportStatus[] = ['SCAN_QUEUED', 'SCANNING']
const importing: ImportStatus[] = ['IMPORT_QUEUED', 'IMPORTING']
const waiting: ImportStatus[] = ['UPLOADING', 'READY', 'BLOCKED_EXPANDED_SIZE', 'SCAN_FAILED', 'FAILED']

/** Marks a job that goes on after a crash of the service. */
const afterCrash = 'AFTER_CRASH'

interface RunnerOptions {
  database: Database
  files: FileStore
  settings: Pick<Settings, 'dataFolder' | 'maxImportGigabytes' | 'maxUnpackedImportGigabytes'>
}

/** Scans and imports archives one at a time. Interrupted jobs resume when the service restarts. */
export class ImportRunner {
  readonly #database: Database
  readonly #files: FileStore
  readonly folder: ImportFolder
  readonly maxArchiveBytes: number
  readonly maxExpandedBytes: number
  #running?: Promise<void>
  #isWoken = false
  #isStopped = false
  #current?: { jobId: string; worker: Worker }
  #timer?: NodeJS.Timeout
  #retry?: NodeJS.Timeout
  #clearing?: Promise<void>

  constructor({ database, files, settings }: RunnerOptions) {
    this.#database = database
    this.#files = files
    this.folder = new ImportFolder(settings.dataFolder)
    const bytesIn = (gigabytes: number) => Math.round(gigabytes * 2 ** 30)
    this.maxArchiveBytes = bytesIn(settings.maxImportGigabytes)
    this.maxExpandedBytes = Math.max(bytesIn(settings.maxUnpackedImportGigabytes), this.maxArchiveBytes)
  }

  start() {
    const clear = () => {
      this.#clearing = withDiskReserve(() => this.clearAway()).catch((error) => logError(error))
    }
    clear()
    this.#timer = setInterval(clear, hour).unref()
    this.#isWoken = true
    this.#running = this.#run(() => this.#lookForCrashes())
  }

  /** Call it when a job is queued. */
  wake() {
    this.#isWoken = true
    this.#running ??= withoutDiskReserve(() => this.#run())
  }

  async stop() {
    this.#isStopped = true
    clearInterval(this.#timer)
    clearTimeout(this.#retry)
    await this.#clearing
    await this.#current?.worker.terminate()
    await this.#running
  }

  /** Stops a cancelled job and deletes its archive. */
  async end(jobId: string) {
    if (this.#current?.jobId === jobId) await this.#current.worker.terminate()
    await this.folder.remove(jobId)
  }

  async #run(prepare = async () => {}) {
    try {
      await prepare()
      while (this.#isWoken && !this.#isStopped) {
        this.#isWoken = false
        for (let job = await this.#nextJob(); job && !this.#isStopped; job = await this.#nextJob()) {
          await this.#work(job)
        }
      }
    } catch (error) {
      // If the disk is full, the job's status can't be updated either. The service must keep running.
      logError(error)
      this.#retry = setTimeout(() => this.wake(), retryDelay).unref()
    }
    this.#running = undefined
  }

  /** A job that was running at two crashes in a row may be their cause, so people have to begin it again. */
  async #lookForCrashes() {
    for (const [running, failure] of [
      ['SCANNING', { status: 'SCAN_FAILED', errorCode: 'SCAN_FAILED' }],
      ['IMPORTING', { status: 'FAILED', errorCode: 'IMPORT_FAILED' }],
    ] as const) {
      const jobs = this.#database.updateTable('importJob').where('status', '=', running)
      await jobs.set(failure).where('errorCode', '=', afterCrash).execute()
      await jobs.set({ errorCode: afterCrash }).execute()
    }
  }

  #nextJob = () =>
    this.#database
      .selectFrom('importJob')
      .selectAll()
      .where('status', 'in', [...scanning, ...importing])
      .orderBy('changedAt')
      .executeTakeFirst()

  async #work(job: ImportJobTable) {
    const isScan = scanning.includes(job.status)
    const before = isScan ? scanning : importing
    const now: ImportStatus = isScan ? 'SCANNING' : 'IMPORTING'
    try {
      const errorCode = job.status === now ? job.errorCode : null
      if (!(await moveJob(this.#database, job.id, before, { status: now, errorCode }))) return
      await this.#read(job, isScan)
      if (!isScan) await this.folder.remove(job.id)
    } catch (error) {
      // Jobs resume after a restart, and cancelled jobs have their status already.
      if (this.#isStopped) {
        await moveJob(this.#database, job.id, [now], { status: before[0], errorCode: null })
        return
      }
      if (error instanceof JobStopped) return
      logError(error)
      const failure = isScan
        ? { status: 'SCAN_FAILED' as const, errorCode: 'SCAN_FAILED' }
        : { status: 'FAILED' as const, errorCode: 'IMPORT_FAILED' }
      await moveJob(this.#database, job.id, [now], failure)
    }
  }

  /** Reads an archive in a worker and writes its notes and files. */
  async #read(job: ImportJobTable, isScan: boolean) {
    const task: ArchiveTask = {
      kind: isScan ? 'scan' : 'import',
      jobId: job.id,
      ownerId: job.ownerId,
      source: job.source,
      archive: this.folder.archiveOf(job.id),
      folder: this.folder.unpackedOf(job.id),
      // An import that goes on has written a part already.
      maxExpandedBytes: isScan
        ? Math.min(this.maxExpandedBytes, await this.#files.room())
        : this.maxExpandedBytes,
      languages: job.languages,
      timeZone: job.timeZone,
      folders: { folderMode: job.folderMode, rootTagPath: job.rootTagPath },
    }
    const worker = new Worker(new URL('./archiveWorker.ts', import.meta.url), { workerData: task })
    this.#current = { jobId: job.id, worker }
    const limit = new ReadingLimit(patienceFor(Number(job.archiveSize)), () => worker.terminate())
    const writer = new ImportWriter({
      database: this.#database,
      files: this.#files,
      job,
      folder: task.folder,
    })
    try {
      limit.resume()
      // Ends when the worker exits, and throws its error.
      for await (const [message] of on(worker, 'message', { close: ['exit'] })) {
        // Thousands of files may take hours to reach their storage.
        limit.pause()
        if (await this.#receive(job, writer, worker, message)) return
        // Yield to pending requests.
        await setImmediate()
        limit.resume()
      }
      throw this.#isStopped ? new JobStopped() : await stoppedOrBroken(this.#database, job.id)
    } finally {
      limit.pause()
      this.#current = undefined
      await worker.terminate()
    }
  }

  /** Returns true after the last message. */
  async #receive(job: ImportJobTable, writer: ImportWriter, worker: Worker, message: ArchiveMessage) {
    const move = (status: ImportStatus, change = {}) =>
      moveJob(this.#database, job.id, ['SCANNING', 'IMPORTING'], { status, ...change })
    switch (message.kind) {
      case 'refused':
        if (message.code === 'BLOCKED_EXPANDED_SIZE') await move('BLOCKED_EXPANDED_SIZE')
        else await move('SCAN_FAILED', { errorCode: message.code })
        return true
      case 'scanned':
        await move('READY', {
          detectedNoteCount: message.noteCount,
          detectedAssetCount: message.fileCount,
          expandedBytes: message.expandedBytes,
        })
        return true
      case 'listed':
        worker.postMessage(await writer.readKnown(message))
        return false
      case 'done':
        await move('COMPLETED', { errorCode: message.isWhole ? null : 'IMPORT_INCOMPLETE' })
        await endSuggestion(this.#database, job.ownerId)
        return true
      case 'file':
        await writer.writeFile(message.file)
        break
      case 'note':
        await writer.writeNote(message.note)
        break
      case 'references':
        await writer.writeReferences(message.noteId, message.toNoteIds)
        break
      case 'tag':
        await writer.writeTag(message.tag)
    }
    worker.postMessage('written')
    return false
  }

  /** Deletes archives of expired, finished and deleted jobs. A job whose archive is missing expires, too. */
  async clearAway() {
    // List folders before jobs: an upload creates its job first, then its folder.
    const folders = await this.folder.jobs()
    const stale = await this.#database
      .updateTable('importJob')
      .set({ status: 'EXPIRED' })
      .where('status', 'in', waiting)
      .where((eb) => {
        const isOlderThan = (time: number) => eb('changedAt', '<', Date.now() - time)
        const isLost = eb('id', 'not in', eb.selectFrom(listed(folders)).select('value'))
        return eb.or([isOlderThan(waitingDays * day), isLost.and(isOlderThan(hour))])
      })
      .returning('id')
      .execute()
    for (const { id } of stale) await this.folder.remove(id)
    const known = await this.#database
      .selectFrom('importJob')
      .select('id')
      .where('status', 'in', [...scanning, ...importing, ...waiting])
      .execute()
    const ids = new Set(known.map(({ id }) => id))
    for (const jobId of folders) if (!ids.has(jobId)) await this.folder.remove(jobId)
  }
}

/** Ends the reading of an archive after so many milliseconds, without those in which it was paused. */
class ReadingLimit {
  #left: number
  readonly #end: () => void
  #since = 0
  #timer?: NodeJS.Timeout

  constructor(milliseconds: number, end: () => void) {
    this.#left = milliseconds
    this.#end = end
  }

  resume() {
    this.#since = performance.now()
    this.#timer = setTimeout(this.#end, this.#left)
  }

  pause() {
    clearTimeout(this.#timer)
    this.#left -= performance.now() - this.#since
  }
}

/** The home page suggests an import until somebody has dismissed that, or has moved in. */
async function endSuggestion(database: Database, ownerId: string) {
  const valueJson = JSON.stringify(new Date().toISOString())
  await database
    .insertInto('config')
    .values({ ownerId, key: 'importPromptDismissedAt', valueJson })
    .onConflict((conflict) => conflict.columns(['ownerId', 'key']).doUpdateSet({ valueJson }))
    .execute()
}

/** A worker exits early if its job was cancelled, or after an error. */
async function stoppedOrBroken(database: Database, jobId: string): Promise<Error> {
  const job = await database
    .selectFrom('importJob')
    .select('status')
    .where('id', '=', jobId)
    .executeTakeFirst()
  const isWanted = job?.status === 'SCANNING' || job?.status === 'IMPORTING'
  return isWanted ? new Error('The thread that reads archives has ended') : new JobStopped()
}

// Reads and converts an archive in a worker, because both would block the main thread.
import { once } from 'node:events'
import { type MessagePort, parentPort, workerData } from 'node:worker_threads'
import { localTime } from '../notes/localTime.ts'
import { ArchiveImport } from './ArchiveImport.ts'
import { type ArchiveFile, ImportRefused } from './archive/ArchiveFile.ts'
import { type ArchiveRules, archiveRulesOf } from './archive/archiveRules.ts'
import { openArchive } from './archive/openArchive.ts'
import { readText } from './archive/readText.ts'
import { sortArchive } from './archive/sortArchive.ts'
import { ArchiveConverter } from './convert/ArchiveConverter.ts'
import { detailsPath, isListOfComments, isRecord, readComments } from './convert/noteRecord.ts'
import { readTagRecords, tagRecordsPath } from './convert/tagRecords.ts'
import { areReadable, markIncomplete } from './markIncomplete.ts'
import type { ArchiveMessage, ArchiveTask, KnownContent } from './messages.ts'

/** Messages that the service has not written yet. More would fill the memory. */
const maxPending = 16

async function work(port: MessagePort, task: ArchiveTask) {
  const tell = (message: ArchiveMessage) => port.postMessage(message)
  let pending = 0
  port.on('message', (message: 'written' | KnownContent) => {
    if (message === 'written') pending -= 1
  })

  async function write(message: ArchiveMessage) {
    while (pending >= maxPending) await once(port, 'message')
    pending += 1
    tell(message)
  }

  async function importArchive(files: ArchiveFile[], rules: ArchiveRules) {
    const { isOwn = false } = rules
    const archive = await sortArchive(isOwn ? await withDetails(files) : files, rules)
    const converter = new ArchiveConverter({ ...task, rules, archive })
    const list = async (): Promise<KnownContent> => {
      tell({ kind: 'listed', notes: converter.listedNotes, files: converter.listedFiles })
      const [known] = await once(port, 'message')
      return known
    }
    let known = await list()
    const areDamaged =
      known.incompleteNotes.size > 0 &&
      (await markIncomplete(archive, converter, isOwn, known.incompleteNotes))
    if (areDamaged) known = await list()
    converter.setKnown(known)
    const { folder } = task
    const isWhole = await new ArchiveImport({ archive, converter, isOwn, folder, write }).run()
    const tags = files.find(({ path }) => isOwn && path === tagRecordsPath)
    for (const tag of readTagRecords((await readRecord(tags)) ?? '')) await write({ kind: 'tag', tag })
    // Without them, notes lack their dates, pins and files.
    const haveRecords =
      hasReadAllRecords && (await areReadable(files.filter(({ path }) => isOwn && isRecord(path))))
    tell({ kind: 'done', isWhole: isWhole && !areDamaged && haveRecords })
  }

  try {
    const rules = archiveRulesOf(task.source)
    if (!rules) throw new Error(`No archives of ${task.source} can be imported`)
    const { files, expandedBytes } = await openArchive(task.archive, {
      folder: task.folder,
      isOwn: rules.isOwn ?? false,
      hasParts: rules.hasParts ?? false,
      maxExpandedBytes: task.maxExpandedBytes,
      languages: task.languages,
      // Archives with parts come from a server.
      fromLocal: localTime({
        tzOffsetMinutes: 0,
        timeZone: rules.hasParts ? 'UTC' : (task.timeZone ?? undefined),
      }).fromLocal,
    })
    if (task.kind === 'import') await importArchive(files, rules)
    else {
      const { notes, files: others } = await sortArchive(files, rules)
      if (notes.length === 0) throw new ImportRefused('SCAN_FAILED_NO_NOTES')
      tell({ kind: 'scanned', noteCount: notes.length, fileCount: others.length, expandedBytes })
    }
  } catch (error) {
    if (!(error instanceof ImportRefused)) throw error
    tell({ kind: 'refused', code: error.code })
  }
  port.close()
}

/** Bytes of such a record. */
const longestRecord = 10_000_000

/** Bytes of all records that may still be read: a short archive can name a long one for each of a thousand notes. */
let room = 200_000_000

let hasReadAllRecords = true

async function readRecord(file?: ArchiveFile): Promise<string | undefined> {
  if (!file) return undefined
  if (file.size > Math.min(longestRecord, room)) {
    hasReadAllRecords = false
    return undefined
  }
  room -= file.size
  return readText(file)
}

/** Completes the comments of the entries: with copies if the archive was packed anew, and with records too long for them. */
async function withDetails(files: ArchiveFile[]): Promise<ArchiveFile[]> {
  const byPath = new Map(files.map((file) => [file.path, file]))
  const copies = new Map<string, string>()
  for (const file of files.filter(({ path }) => isListOfComments(path))) {
    for (const [path, comment] of readComments((await readRecord(file)) ?? '')) copies.set(path, comment)
  }
  const whole: ArchiveFile[] = []
  for (const file of files) {
    const comment = file.comment || copies.get(file.path) || ''
    whole.push({ ...file, comment: (await readRecord(byPath.get(detailsPath(comment) ?? ''))) ?? comment })
  }
  return whole
}

if (!parentPort) throw new Error('This file runs as a worker')
await work(parentPort, workerData)

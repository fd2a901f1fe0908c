// Reads and converts an archive in a thread of its own: both take too long for the one that answers people.
import { once } from 'node:events'
import { createWriteStream } from 'node:fs'
import { join } from 'node:path'
import { buffer } from 'node:stream/consumers'
import { pipeline } from 'node:stream/promises'
import { parentPort, workerData } from 'node:worker_threads'
import { type ArchiveFile, ImportRefused } from './archive/ArchiveFile.ts'
import { type ArchiveRules, archiveRulesOf } from './archive/archiveRules.ts'
import { openArchive } from './archive/openArchive.ts'
import { isReadable, sortArchive } from './archive/sortArchive.ts'
import { ArchiveConverter } from './convert/ArchiveConverter.ts'
import { detailsPath } from './convert/noteRecord.ts'
import type { ArchiveMessage, ArchiveTask, KnownContent } from './messages.ts'

const port = parentPort
if (!port) throw new Error('This file runs as a worker')
const task: ArchiveTask = workerData

/** Messages under way. More would pile up in memory while the service writes. */
const mostWaiting = 16
let waiting = 0
port.on('message', (message: 'written' | KnownContent) => {
  if (message === 'written') waiting -= 1
})

const tell = (message: ArchiveMessage) => port.postMessage(message)

async function write(message: ArchiveMessage) {
  while (waiting >= mostWaiting) await once(port as NonNullable<typeof port>, 'message')
  waiting += 1
  tell(message)
}

function decode(bytes: Buffer): string {
  const isUtf16 = bytes[0] === 0xff && bytes[1] === 0xfe
  for (const encoding of isUtf16 ? ['utf-16le'] : ['utf-8', 'gb18030']) {
    try {
      return new TextDecoder(encoding, { fatal: true, ignoreBOM: true }).decode(bytes)
    } catch {
      // Tried with the next one.
    }
  }
  return bytes.toString('latin1')
}

/** A damaged entry of the archive, not a full or broken disk. */
const isDamage = (error: unknown) => !(error instanceof Error && 'syscall' in error)

async function readText(file: ArchiveFile): Promise<string | undefined> {
  try {
    return decode(await buffer(await file.open()))
  } catch (error) {
    if (isDamage(error)) return undefined
    throw error
  }
}

/** Reads what an export could not put into the comments of notes. */
async function withDetails(files: ArchiveFile[]): Promise<ArchiveFile[]> {
  const byPath = new Map(files.map((file) => [file.path, file]))
  const whole: ArchiveFile[] = []
  for (const file of files) {
    const details = byPath.get(detailsPath(file.comment) ?? '')
    const comment = details && isReadable(details) ? await readText(details) : undefined
    whole.push(comment === undefined ? file : { ...file, comment })
  }
  return whole
}

async function importArchive(files: ArchiveFile[], rules: ArchiveRules) {
  const archive = sortArchive(rules.isOwn ? await withDetails(files) : files, rules)
  const converter = new ArchiveConverter({ ...task, rules, archive })
  tell({ kind: 'listed', notes: converter.listedNotes, files: converter.listedFiles })
  const [known] = await once(port as NonNullable<typeof port>, 'message')
  converter.setKnown(known)
  const { sameNotes, unlinkedNotes, writtenNotes, writtenFiles, sameFiles } = converter.known
  const sent = new Set(writtenFiles)
  let isArchiveWhole = true

  /** Returns false for a file that cannot be unpacked. */
  async function sendFile(entry: ArchiveFile): Promise<boolean> {
    const file = converter.fileOf(entry)
    if (sent.has(file.id)) return true
    try {
      await pipeline(await entry.open(), createWriteStream(join(task.folder, file.storedAs)))
    } catch (error) {
      if (!isDamage(error)) throw error
      converter.markUnreadable(entry)
      isArchiveWhole = false
      return false
    }
    sent.add(file.id)
    await write({ kind: 'file', file })
    return true
  }

  const named = new Set<ArchiveFile>()
  const references = new Map<string, string[]>()
  for (const entry of archive.notes) {
    const source = await readText(entry)
    if (source === undefined) {
      isArchiveWhole = false
      continue
    }
    const text = rules.isOwn ? source : source.replace(/^\uFEFF/, '').replace(/\r\n?/g, '\n')
    let converted = converter.convert(entry, text)
    for (const file of converted.files) named.add(file)
    const { id } = converted.note
    const same = sameNotes.get(id)
    if (converted.references.length > 0 && (!same || unlinkedNotes.has(same))) {
      references.set(same ?? id, converted.references)
    }
    if (same) continue
    if (writtenNotes.has(id)) continue
    let isWhole = true
    for (const file of converted.files) isWhole = (await sendFile(file)) && isWhole
    if (!isWhole) converted = converter.convert(entry, text)
    await write({ kind: 'note', note: converted.note })
  }
  for (const entry of archive.files) {
    if (!named.has(entry) && !sameFiles.has(converter.fileOf(entry).id)) await sendFile(entry)
  }
  for (const [noteId, toNoteIds] of references) await write({ kind: 'references', noteId, toNoteIds })
  tell({ kind: 'done', isWhole: isArchiveWhole })
}

try {
  const rules = archiveRulesOf(task.source)
  if (!rules) throw new Error(`No archives of ${task.source} can be imported`)
  const { files, expandedBytes } = await openArchive(task.archive, {
    folder: task.folder,
    hasParts: rules.hasParts ?? false,
    maxExpandedBytes: task.maxExpandedBytes,
  })
  if (task.kind === 'import') await importArchive(files, rules)
  else {
    const { notes, files: others } = sortArchive(files, rules)
    if (notes.length === 0) throw new ImportRefused('SCAN_FAILED_NO_NOTES')
    tell({ kind: 'scanned', noteCount: notes.length, fileCount: others.length, expandedBytes })
  }
} catch (error) {
  if (!(error instanceof ImportRefused)) throw error
  tell({ kind: 'refused', code: error.code })
}
port.close()

import { strToU8, Zip, ZipDeflate, ZipPassThrough } from 'fflate'
import type { Note, NoteExportPage } from '../../contracts/note.ts'
import { sleep } from '../../platform/sleep.ts'
import { cleanExportName, exportFileName, exportNoteMarkdown, freeName } from './exportNames.ts'
import { fileNameOf, shownFiles, withFilesAt } from './noteFiles.ts'
import { entryTime, fitsIntoComment, noteRecord } from './noteRecord.ts'
import { createStoredFile, type StoredFile } from './storedFiles.ts'

export interface ExportProgress {
  phase: 'exporting' | 'finalizing'
  processed: number
  total: number
  percent: number
}

/** Bytes. */
const pieceSize = 2 ** 20

/** Milliseconds without a pause, in which the page answers its user. */
const longestTask = 20

interface ExportPageRequest {
  cursor?: string
  snapshotAt?: string
  limit: number
}

interface ExportOptions {
  fetchPage: (request: ExportPageRequest) => Promise<NoteExportPage>
  /** Loads a file by its path. Rejects if it can't be read. */
  fetchFile: (path: string, signal?: AbortSignal) => Promise<StoredFile>
  signal?: AbortSignal
  onProgress?: (progress: ExportProgress) => void
  pageSize?: number
}

interface ExportedArchive extends StoredFile {
  count: number
  /** The names of files that could not be read. */
  missing: string[]
}

export const exportCancelledError = () => new DOMException('Export cancelled', 'AbortError')

export const isExportCancelled = (error: unknown) => error instanceof Error && error.name === 'AbortError'

/** Writes notes as Markdown files, and the files that they have or show, into one archive. */
export async function buildMarkdownExportZip({
  fetchPage,
  fetchFile,
  signal,
  onProgress,
  pageSize = 250,
}: ExportOptions): Promise<ExportedArchive> {
  const archive = await createStoredFile()
  let packed: Uint8Array<ArrayBuffer>[] = []
  let failure: Error | null = null
  const zip = new Zip((error, chunk) => {
    failure ??= error
    packed.push(new Uint8Array(chunk))
  })
  /** Writes what is packed. In one go: every call takes as long as packing a note. */
  async function flush() {
    if (failure) throw failure
    const chunks = new Blob(packed)
    packed = []
    await archive.write(chunks)
  }
  const names = new Map<string, number>()
  const fileNames = new Map<string, number>()
  /** By address: where the file lies in the archive. Missing ones have no place. */
  const places = new Map<string, string>()
  /** By address: the names of those. */
  const missing = new Map<string, string>()
  let processed = 0
  let total = 0
  let rested = performance.now()

  const assertWanted = () => {
    if (signal?.aborted) throw exportCancelledError()
  }
  const report = (phase: ExportProgress['phase'], percent: number) =>
    onProgress?.({ phase, processed, total, percent })
  const reportNotes = () =>
    report('exporting', total === 0 ? 0 : Math.min(95, Math.round((processed / total) * 95)))

  async function addFile(path: string, note: Note) {
    if (places.has(path) || missing.has(path)) return
    const file = await fetchFile(path, signal).catch((error) => {
      if (isExportCancelled(error)) throw error
      return undefined
    })
    const name = fileNameOf(path, note.attachments)
    if (!file) return void missing.set(path, name)
    const [, base = '', ending = ''] = /^(.*?)(\.\w{1,10})?$/s.exec(name) ?? []
    const place = `files/${freeName(cleanExportName(base), ending, fileNames)}`
    places.set(path, place)
    const entry = new ZipPassThrough(place)
    entry.mtime = entryTime(note.createdAt)
    zip.add(entry)
    const { blob, discard } = file
    try {
      // Piece by piece: a film would not fit into the memory.
      for (let start = 0; start === 0 || start < blob.size; start += pieceSize) {
        assertWanted()
        const piece = await blob.slice(start, start + pieceSize).arrayBuffer()
        entry.push(new Uint8Array(piece), start + pieceSize >= blob.size)
        await flush()
      }
    } finally {
      await discard()
    }
  }

  /** Returns the comment of a note's entry: its record, or where that lies if it is too long for a comment. */
  function addRecord(record: string, name: string): string {
    if (fitsIntoComment(record)) return record
    const place = `details/${name.replace(/md$/, 'json')}`
    const entry = new ZipDeflate(place, { level: 6 })
    zip.add(entry)
    entry.push(strToU8(record), true)
    return JSON.stringify({ quenzo: 1, details: place })
  }

  async function addNote(note: Note) {
    const files = note.attachments?.map(({ path }) => path) ?? []
    const all = [...new Set([...files, ...shownFiles(note.content)])]
    for (const path of all) await addFile(path, note)
    const name = exportFileName(note, names)
    const entry = new ZipDeflate(name, { level: 6 })
    if (note.id) {
      entry.mtime = entryTime(note.createdAt)
      const stored = files.flatMap((path) => places.get(path) ?? [])
      entry.comment = addRecord(noteRecord(note, stored), name)
    }
    zip.add(entry)
    entry.push(strToU8(exportNoteMarkdown({ ...note, content: withFilesAt(note.content, places) })), true)
  }

  try {
    let cursor: string | undefined
    let snapshotAt: string | undefined
    do {
      assertWanted()
      const page = await fetchPage({ cursor, snapshotAt, limit: pageSize })
      snapshotAt ??= page.snapshotAt
      total = page.total ?? total
      reportNotes()
      for (const note of page.items) {
        assertWanted()
        await addNote(note)
        processed += 1
        if (processed % 50 === 0 || performance.now() - rested > longestTask) {
          await flush()
          await sleep(0)
          rested = performance.now()
        }
      }
      reportNotes()
      cursor = page.nextCursor
    } while (cursor)

    if (processed === 0) {
      zip.terminate()
      await archive.discard()
      return {
        blob: new Blob([], { type: 'application/zip' }),
        count: 0,
        missing: [],
        discard: archive.discard,
      }
    }
    report('finalizing', 98)
    zip.end()
    await flush()
    const blob = (await archive.close()).slice(0, undefined, 'application/zip')
    assertWanted()
    report('finalizing', 100)
    return { blob, count: processed, missing: [...missing.values()], discard: archive.discard }
  } catch (error) {
    zip.terminate()
    await archive.discard()
    throw error
  }
}

import { strToU8, Zip, ZipDeflate, ZipPassThrough } from 'fflate'
import type { Note } from '../../contracts/notes/note.ts'
import { assertWanted } from './exportCancelled.ts'
import { cleanExportName, exportFileName, exportNoteMarkdown, freeName } from './exportNames.ts'
import { fileNameOf, namedFiles, shownFiles, withFilesAt } from './noteFiles.ts'
import { entryTime, fitsIntoComment, noteRecord } from './noteRecord.ts'
import { MissingFileError } from './patiently.ts'
import type { FileWriter, StoredFile } from './storedFiles.ts'

/** Bytes. */
const pieceSize = 2 ** 20

/** Characters. Imports read lists of at most 10 MB. */
const longestList = 2_000_000

export interface FileSource {
  /** Loads a file by its path. Only a `MissingFileError` leaves the file out: any other ends the export. */
  fetchFile: (path: string, signal?: AbortSignal) => Promise<StoredFile>
  signal?: AbortSignal
}

/** A ZIP archive of notes as Markdown, with their attachments and embedded files. */
export class NoteArchive {
  readonly #output: FileWriter
  readonly #source: FileSource
  readonly #zip = new Zip((error, chunk) => {
    this.#failure ??= error
    this.#packed.push(new Uint8Array(chunk))
  })
  #packed: Uint8Array<ArrayBuffer>[] = []
  #failure: Error | null = null
  readonly #names = new Map<string, number>()
  readonly #fileNames = new Map<string, number>()
  /** Paths in the archive, by URL. */
  readonly #places = new Map<string, string>()
  /** Copies of the comments since the last list of them, by entry. Unpacking and packing an archive drops comments. */
  #comments: Record<string, string> = {}
  #commentsLength = 0
  #lists = 0
  /** URLs at which there is no file. */
  readonly #absent = new Set<string>()
  /** Names of files that no longer exist, by URL. */
  readonly missing = new Map<string, string>()

  constructor(output: FileWriter, source: FileSource) {
    this.#output = output
    this.#source = source
  }

  async addNote(note: Note) {
    const own = note.attachments?.map(({ path }) => path) ?? []
    for (const path of new Set([...own, ...namedFiles(note.content)])) await this.#addFile(path, note)
    for (const path of [...own, ...shownFiles(note.content)]) {
      if (this.#absent.has(path)) this.missing.set(path, fileNameOf(path, note.attachments))
    }
    const name = exportFileName(note, this.#names)
    const entry = new ZipDeflate(name, { level: 6 })
    if (note.id) {
      entry.mtime = entryTime(note.createdAt)
      const places = own.flatMap((path) => this.#places.get(path) ?? [])
      const shown = namedFiles(note.content).flatMap((path) => this.#places.get(path) ?? [])
      entry.comment = this.#addRecord(noteRecord(note, places, shown), name)
      this.#comments[name] = entry.comment
      this.#commentsLength += entry.comment.length
      if (this.#commentsLength > longestList) this.#listComments()
    }
    this.#zip.add(entry)
    const content = withFilesAt(note.content, this.#places)
    entry.push(strToU8(exportNoteMarkdown({ ...note, content })), true)
  }

  /** Returns the ZIP comment of a note's entry: the record, or the path of the record if it exceeds the limit. */
  #addRecord(record: string, name: string): string {
    if (fitsIntoComment(record)) return record
    const details = `details/${name.replace(/md$/, 'json')}`
    const entry = new ZipDeflate(details, { level: 6 })
    this.#zip.add(entry)
    entry.push(strToU8(record), true)
    return JSON.stringify({ quenzo: 1, details })
  }

  #listComments() {
    const entry = new ZipDeflate(`details/all/${++this.#lists}.json`, { level: 6 })
    this.#zip.add(entry)
    entry.push(strToU8(JSON.stringify(this.#comments)), true)
    this.#comments = {}
    this.#commentsLength = 0
  }

  async #addFile(path: string, { attachments, createdAt }: Note) {
    if (this.#places.has(path) || this.#absent.has(path)) return
    const { fetchFile, signal } = this.#source
    const name = fileNameOf(path, attachments)
    const file = await fetchFile(path, signal).catch((error) => {
      if (!(error instanceof MissingFileError)) throw error
    })
    if (!file) return void this.#absent.add(path)
    const [, base = '', ending = ''] = /^(.*?)(\.\w{1,10})?$/s.exec(name) ?? []
    const place = `files/${freeName(cleanExportName(base), ending, this.#fileNames)}`
    this.#places.set(path, place)
    const entry = new ZipPassThrough(place)
    entry.mtime = entryTime(createdAt)
    this.#zip.add(entry)
    const { blob, discard } = file
    try {
      // In chunks: a video might not fit into memory.
      for (let start = 0; start === 0 || start < blob.size; start += pieceSize) {
        assertWanted(signal)
        const piece = await blob.slice(start, start + pieceSize).arrayBuffer()
        entry.push(new Uint8Array(piece), start + pieceSize >= blob.size)
        await this.flush()
      }
    } finally {
      await discard()
    }
  }

  /** Writes the buffered data. Batched, as each write takes as long as packing a note. */
  async flush() {
    if (this.#failure) throw this.#failure
    const chunks = new Blob(this.#packed)
    this.#packed = []
    await this.#output.write(chunks)
  }

  async close(): Promise<Blob> {
    if (this.#commentsLength > 0) this.#listComments()
    this.#zip.end()
    await this.flush()
    return (await this.#output.close()).slice(0, undefined, 'application/zip')
  }

  /** Aborts the archive and deletes its data. */
  discard = async () => {
    this.#zip.terminate()
    await this.#output.discard()
  }
}

import { strToU8, Zip, ZipDeflate, ZipPassThrough } from 'fflate'
import type { ExportedFile, ExportedNote, Time } from '../../contracts/notes/note.ts'
import type { TagRow } from '../../contracts/tags/tag.ts'
import { assertWanted } from './exportCancelled.ts'
import { cleanExportName, exportFileName, exportNoteMarkdown, freeName } from './exportNames.ts'
import { linkedNotes, namedFiles, shownFiles, withPlaces } from './noteFiles.ts'
import { entryTime, fileRecord, fitsIntoComment, noteRecord } from './noteRecord.ts'
import { MissingFileError } from './patiently.ts'
import type { FileWriter, StoredFile } from './storedFiles.ts'

/** Bytes. */
const pieceSize = 2 ** 20

/** Characters. Packing a longer list at once would hold the page up. */
const longestList = 200_000

export interface FileSource {
  /** Loads a file by its path. Only a `MissingFileError` leaves the file out: any other ends the export. */
  fetchFile: (path: string, signal?: AbortSignal) => Promise<StoredFile>
  signal?: AbortSignal
}

export interface NamedNote {
  note: ExportedNote
  name: string
  /** Ids of the notes to which it links. */
  linked: readonly string[]
}

/** Generated, for a file of which the service knows no other. */
const storedName = (path: string) => path.slice(path.lastIndexOf('/') + 1)

/** What an archive says of an entry with this text. */
function checksumOf(text: Uint8Array) {
  const entry = new ZipPassThrough('')
  entry.ondata = () => {}
  entry.push(text, true)
  return { crc32: entry.crc >>> 0, size: entry.size }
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
  /** Names of the entries of notes, by id. */
  readonly #noteNames = new Map<string, string>()
  /** Notes that wait for the name of one that they link to, by its id. */
  readonly #waiting = new Map<string, NamedNote[]>()
  /** Copies of the comments since the last list of them, by entry. Unpacking and packing an archive drops comments. */
  #comments: Record<string, string> = {}
  #commentsLength = 0
  #lists = 0
  readonly #tagPaths = new Set<string>()
  /** URLs at which there is no file. */
  readonly #absent = new Set<string>()
  /** Names of files that no longer exist, by URL. */
  readonly missing = new Map<string, string>()

  constructor(output: FileWriter, source: FileSource) {
    this.#output = output
    this.#source = source
  }

  /**
   * Adds a note with its files: those that it has or shows. Returns the notes to write now, as one that links to a later note
   * waits for its name.
   */
  async addNote(note: ExportedNote, files: ReadonlyMap<string, ExportedFile>): Promise<NamedNote[]> {
    const own = note.attachments?.map(({ path }) => path) ?? []
    // Such as its cover.
    const inMetadata = namedFiles(JSON.stringify(note.metadata ?? {}))
    const fileAt = (path: string) => files.get(path) ?? note.attachments?.find((file) => file.path === path)
    for (const path of new Set([...own, ...inMetadata, ...namedFiles(note.content)])) {
      await this.#addFile(path, fileAt(path), note.createdAt)
    }
    for (const path of [...own, ...inMetadata, ...shownFiles(note.content)]) {
      if (this.#absent.has(path)) this.missing.set(path, fileAt(path)?.name ?? storedName(path))
    }
    const name = exportFileName(note, this.#names)
    this.#noteNames.set(note.id, name)
    for (const path of note.tagPaths ?? []) this.#tagPaths.add(path)
    const waiting = this.#waiting.get(note.id) ?? []
    this.#waiting.delete(note.id)
    const ready: NamedNote[] = []
    for (const named of [...waiting, { note, name, linked: linkedNotes(note.content) }]) {
      const later = named.linked.find((id) => !this.#noteNames.has(id))
      if (later) this.#waiting.set(later, [...(this.#waiting.get(later) ?? []), named])
      else ready.push(named)
    }
    return ready
  }

  /** Notes that link to others outside the archive. Write them when all have been added. */
  get waitingNotes(): NamedNote[] {
    return [...this.#waiting.values()].flat()
  }

  writeNote({ note, name }: NamedNote) {
    const entry = new ZipDeflate(name, { level: 6 })
    const markdownOf = (content: string) => strToU8(exportNoteMarkdown({ ...note, content }))
    const { text, links } = withPlaces(note.content, { files: this.#places, notes: this.#noteNames })
    const markdown = markdownOf(text)
    if (note.id) {
      entry.mtime = entryTime(note.createdAt)
      const places = note.attachments?.flatMap(({ path }) => this.#places.get(path) ?? []) ?? []
      const { text: older } = withPlaces(note.content, { files: this.#places, notes: new Map() })
      const unlinked =
        links.length === 0
          ? undefined
          : {
              from: checksumOf(markdown).crc32,
              ...checksumOf(markdownOf(note.content)),
              older: checksumOf(markdownOf(older)),
            }
      entry.comment = this.#addRecord(noteRecord(note, places, { links, unlinked }), name)
    }
    this.#add(entry)
    entry.push(markdown, true)
  }

  /** Returns the ZIP comment of an entry: its record, or the path of the record if it exceeds the limit. */
  #addRecord(record: string, name: string): string {
    const comment = fitsIntoComment(record) ? record : this.#addDetails(record, name)
    this.#comments[name] = comment
    this.#commentsLength += comment.length
    if (this.#commentsLength > longestList) this.#listComments()
    return comment
  }

  #addDetails(record: string, name: string): string {
    const details = `details/${name}.json`
    this.#addText(details, record)
    return JSON.stringify({ quenzo: 1, details })
  }

  #listComments() {
    this.#addText(`details/all/${++this.#lists}.json`, JSON.stringify(this.#comments))
    this.#comments = {}
    this.#commentsLength = 0
  }

  #add(entry: ZipDeflate | ZipPassThrough) {
    // As from Unix, with its usual rights: in archives without a system, "unzip" reads "ü" as two other characters.
    entry.os = 3
    entry.attrs = 0o100644 << 16
    this.#zip.add(entry)
  }

  #addText(name: string, text: string) {
    const entry = new ZipDeflate(name, { level: 6 })
    this.#add(entry)
    entry.push(strToU8(text), true)
  }

  /** Adds the icons and places that people have given tags, but only for those of the notes in the archive. */
  addTags(tags: readonly TagRow[]) {
    const used = [...this.#tagPaths]
    const chosen = tags
      .filter(({ icon, sortOrder }) => icon || sortOrder !== 0)
      .filter(({ path }) => used.some((one) => one === path || one.startsWith(`${path}/`)))
      .map(({ path, icon, sortOrder }) => ({ path, icon, sortOrder }))
    if (chosen.length > 0) this.#addText('details/tags.json', JSON.stringify(chosen))
  }

  async #addFile(path: string, known: ExportedFile | undefined, noteCreatedAt: Time) {
    if (this.#places.has(path) || this.#absent.has(path)) return
    const { fetchFile, signal } = this.#source
    const file = await fetchFile(path, signal).catch((error) => {
      if (!(error instanceof MissingFileError)) throw error
    })
    if (!file) return void this.#absent.add(path)
    const [, base = '', ending = ''] = /^(.*?)(\.\w{1,10})?$/s.exec(known?.name ?? storedName(path)) ?? []
    const place = `files/${freeName(cleanExportName(base), ending, this.#fileNames)}`
    this.#places.set(path, place)
    const entry = new ZipPassThrough(place)
    entry.mtime = entryTime(known?.createdAt ?? noteCreatedAt)
    if (known) entry.comment = this.#addRecord(fileRecord(known), place)
    this.#add(entry)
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

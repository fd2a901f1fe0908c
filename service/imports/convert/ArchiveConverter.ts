import { localTime } from '../../notes/localTime.ts'
import { type ArchiveFile, endingOf, nameOf } from '../archive/ArchiveFile.ts'
import type { ArchiveRules } from '../archive/archiveRules.ts'
import { idFrom, incompleteOriginOf, originOf } from '../archive/idFrom.ts'
import type { SortedArchive } from '../archive/sortArchive.ts'
import type { ImportedFile, ImportedNote, KnownContent, ListedFile, ListedNote } from '../messages.ts'
import { ArchiveLinks, type Target } from './ArchiveLinks.ts'
import type { Place } from './convertMarkup.ts'
import { type FileRecord, readFileRecord } from './fileRecord.ts'
import { type FolderRule, foreignNote } from './foreignNote.ts'
import { type FromLocal, writesDayFirst } from './frontMatter.ts'
import { mimeOf } from './mimeOf.ts'
import { type NoteRecord, readNoteRecord } from './noteRecord.ts'
import { ownNote, writtenPlaces } from './ownNote.ts'

interface ConverterOptions {
  jobId: string
  ownerId: string
  rules: ArchiveRules
  folders: FolderRule
  timeZone: string | null
  languages: string
  archive: SortedArchive
}

interface NoteEntry extends ListedNote {
  record?: NoteRecord
}

interface FileEntry extends ListedFile {
  record?: FileRecord
}

/** The address of a file, wherever its service was. */
const fileAddress = /(?:https?:\/\/[^\s/]+)?(\/api\/file\/[\w.-]+)(?:\?\S*)?/g

interface ConvertedNote {
  note: ImportedNote
  /** Attached files and files linked in the text. */
  files: ArchiveFile[]
  references: string[]
}

const emptyContent = (): KnownContent => ({
  sameNotes: new Map(),
  unlinkedNotes: new Set(),
  incompleteNotes: new Set(),
  takenIds: new Set(),
  writtenNotes: new Set(),
  writtenFiles: new Set(),
  sameFiles: new Set(),
})

/** Converts the notes of an archive. Reads no files itself. */
export class ArchiveConverter {
  readonly #options: ConverterOptions
  readonly #links: ArchiveLinks
  readonly #notes = new Map<ArchiveFile, NoteEntry>()
  readonly #files = new Map<ArchiveFile, FileEntry>()
  readonly #byPath: ReadonlyMap<string, ArchiveFile>
  readonly #byWrittenPlace: ReadonlyMap<string, Target>
  readonly #byFormerPath = new Map<string, ArchiveFile>()
  /** Of notes and files, by their ids in the exporting installation. */
  readonly #newIds = new Map<string, string>()
  readonly #owned = new Map<ArchiveFile, ArchiveFile>()
  readonly #unreadable = new Set<ArchiveFile>()
  readonly #fromLocal?: FromLocal
  readonly #isDayFirst: boolean
  known = emptyContent()

  constructor(options: ConverterOptions) {
    const { jobId, ownerId, archive, timeZone, languages } = options
    this.#isDayFirst = writesDayFirst(languages)
    if (timeZone) this.#fromLocal = localTime({ tzOffsetMinutes: 0, timeZone }).fromLocal
    this.#options = options
    this.#links = new ArchiveLinks(archive.notes, archive.files)
    this.#byPath = new Map(archive.files.map((file) => [file.path, file]))
    this.#byWrittenPlace = writtenPlaces(archive.notes, archive.files)
    for (const file of archive.notes) {
      const record = options.rules.isOwn ? readNoteRecord(file.comment) : undefined
      const exportedId = record?.id
      // Names of notes and files change, but not in a text that somebody has edited in the archive.
      const unlinked = record?.unlinked?.from === file.crc32 ? record.unlinked : undefined
      const { crc32, size } = unlinked ?? file
      const older = unlinked?.older ?? file
      // The first id is the same in all accounts that the note has been in.
      const name = record?.formerId ?? exportedId ?? file.path
      const origin = originOf(name, crc32, size)
      this.#notes.set(file, {
        // Stable across imports: notes of a cancelled import may link to notes that a later one creates.
        id: idFrom(ownerId, origin, file.path),
        origin,
        olderOrigin: originOf(exportedId ?? file.path, older.crc32, older.size),
        exportedId,
        formerId: record?.formerId,
        record,
      })
      // A file stays attached to its original note, even if another note links to it first.
      for (const place of record?.files ?? []) {
        const owned = this.#byPath.get(place)
        if (owned) this.#owned.set(owned, file)
      }
    }
    for (const file of archive.files) {
      const record = options.rules.isOwn ? readFileRecord(file.comment) : undefined
      const id = idFrom(jobId, file.path)
      this.#files.set(file, { id, origin: originOf(file.path, file.crc32, file.size), record })
      if (record) {
        this.#byFormerPath.set(record.path, file)
        this.#newIds.set(record.id, id)
      }
    }
  }

  get listedNotes(): ListedNote[] {
    return [...this.#notes.values()].map(({ record, ...listed }) => listed)
  }

  get listedFiles(): ListedFile[] {
    return [...this.#files.values()].map(({ id, origin }) => ({ id, origin }))
  }

  /** Sets what exists already. Links then point to existing notes. */
  setKnown(known: KnownContent) {
    this.known = known
    for (const [file, note] of this.#notes) {
      if (known.takenIds.has(note.id)) note.id = idFrom(this.#options.jobId, file.path)
    }
    for (const { id, exportedId } of this.#notes.values()) {
      if (exportedId) this.#newIds.set(exportedId, this.#idNow(id))
    }
  }

  /** Links to unreadable files are not converted. */
  markUnreadable(file: ArchiveFile) {
    this.#unreadable.add(file)
  }

  /** Call it once for a note that lacks files. */
  markIncomplete(file: ArchiveFile) {
    const entry = this.#entry(file)
    entry.origin = incompleteOriginOf(entry.origin)
  }

  #idNow = (id: string) => this.known.sameNotes.get(id) ?? id

  #entry(file: ArchiveFile): NoteEntry {
    const entry = this.#notes.get(file)
    if (!entry) throw new Error(`${file.path} is no note`)
    return entry
  }

  fileOf(file: ArchiveFile): ImportedFile {
    const entry = this.#files.get(file)
    if (!entry) throw new Error(`${file.path} is a note`)
    const { record, ...listed } = entry
    const ending = endingOf(file.path)
    return {
      ...listed,
      name: record?.name ?? nameOf(file.path),
      storedAs: ending ? `${listed.id}.${ending}` : listed.id,
      mime: record?.mime ?? mimeOf(file.path),
      size: file.size,
      folder: record?.folder ?? null,
      metadata: record?.metadata ?? {},
      createdAt: record?.createdAt ?? file.modifiedAt,
    }
  }

  idOf = (file: ArchiveFile) => this.#entry(file).id

  /** A note's metadata, with the ids and addresses that its notes and files have here. */
  #metadataNow(metadata: unknown, place: (file: ArchiveFile) => Place | undefined): unknown {
    return JSON.parse(JSON.stringify(metadata ?? {}), (_name, value) => {
      if (typeof value !== 'string') return value
      const addressNow = (address: string, path: string) => {
        const target = this.#byFormerPath.get(path)
        return (target && place(target)?.address) ?? address
      }
      return this.#newIds.get(value) ?? value.replace(fileAddress, addressNow)
    })
  }

  convert(file: ArchiveFile, source: string): ConvertedNote {
    const { record, ...listed } = this.#entry(file)
    const { rules, folders } = this.#options
    const shown = new Set<ArchiveFile>()
    const references = new Set<string>()

    const placeOfFile = (target: ArchiveFile): Place | undefined => {
      if (this.#unreadable.has(target)) return undefined
      shown.add(target)
      const { storedAs, mime } = this.fileOf(target)
      return { address: `/api/file/${storedAs}`, isPicture: mime.startsWith('image/') }
    }
    const place = (target: Target): Place | undefined => {
      if ('file' in target) return placeOfFile(target.file)
      const id = this.#idNow(this.idOf(target.note))
      references.add(id)
      return { address: `/detail?id=${id}`, isPicture: false }
    }

    const converted = rules.isOwn
      ? {
          content: ownNote(source, {
            record,
            targets: this.#byWrittenPlace,
            place,
            newIds: this.#newIds,
          }),
          createdAt: record?.createdAt ?? file.modifiedAt,
          updatedAt: record?.updatedAt ?? file.modifiedAt,
        }
      : foreignNote(file, source, {
          links: this.#links.of(file, place),
          rules,
          folders,
          fromLocal: this.#fromLocal,
          isDayFirst: this.#isDayFirst,
        })
    const metadata = this.#metadataNow(record?.metadata, placeOfFile)

    const attached = record
      ? record.files.flatMap((path) => this.#byPath.get(path) ?? [])
      : [...shown].filter((one) => (this.#owned.get(one) ?? file) === file)
    for (const one of attached) this.#owned.set(one, file)
    const readable = attached.filter((one) => !this.#unreadable.has(one))
    const isShort = rules.isOwn && !/^#{1,6}\s/.test(converted.content)
    return {
      note: {
        ...listed,
        type: record?.type ?? (isShort ? 'QUENZ' : 'NOTE'),
        title: record?.title ?? null,
        isTop: record?.isTop ?? false,
        archived: record?.archived ?? false,
        metadata,
        ...converted,
        fileIds: readable.map((one) => this.fileOf(one).id),
      },
      files: [...new Set([...readable, ...shown])],
      references: record
        ? record.references.map((id) => this.#newIds.get(id) ?? id)
        : [...references].filter((id) => id !== listed.id),
    }
  }
}

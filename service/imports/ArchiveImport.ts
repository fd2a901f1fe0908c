import { createWriteStream } from 'node:fs'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import type { ArchiveFile } from './archive/ArchiveFile.ts'
import { isDamage, readNoteText } from './archive/readText.ts'
import type { SortedArchive } from './archive/sortArchive.ts'
import type { ArchiveConverter } from './convert/ArchiveConverter.ts'
import type { ArchiveMessage } from './messages.ts'

interface ArchiveImportOptions {
  archive: SortedArchive
  converter: ArchiveConverter
  /** Whether Quenzo exported it itself. */
  isOwn: boolean
  /** Where files are unpacked. */
  folder: string
  /** Resolves once the service can take another message. */
  write: (message: ArchiveMessage) => Promise<void>
}

/** Sends what an archive holds to the service, and skips what is there already. */
export class ArchiveImport {
  readonly #options: ArchiveImportOptions
  /** The ids of files that the service has. */
  readonly #sent: Set<string>
  readonly #filesOfNotes = new Set<ArchiveFile>()
  readonly #references = new Map<string, string[]>()
  #isWhole = true

  constructor(options: ArchiveImportOptions) {
    this.#options = options
    this.#sent = new Set(options.converter.known.writtenFiles)
  }

  /** Resolves to false if part of the archive was damaged. */
  async run(): Promise<boolean> {
    const { archive, converter, write } = this.#options
    for (const entry of archive.notes) await this.#importNote(entry)
    for (const entry of archive.files) {
      const isKnown = converter.known.sameFiles.has(converter.fileOf(entry).id)
      if (!isKnown && !this.#filesOfNotes.has(entry)) await this.#importFile(entry)
    }
    // References need both notes.
    for (const [noteId, toNoteIds] of this.#references) await write({ kind: 'references', noteId, toNoteIds })
    return this.#isWhole
  }

  async #importNote(entry: ArchiveFile) {
    const { converter, isOwn, write } = this.#options
    const { sameNotes, unlinkedNotes, writtenNotes } = converter.known
    const text = await readNoteText(entry, isOwn)
    if (text === undefined) {
      this.#isWhole = false
      return
    }
    const { note, files, references } = converter.convert(entry, text)
    for (const file of files) this.#filesOfNotes.add(file)
    const same = sameNotes.get(note.id)
    if (references.length > 0 && (!same || unlinkedNotes.has(same))) {
      this.#references.set(same ?? note.id, references)
    }
    if (same) return

    let hasAllFiles = true
    for (const file of files) hasAllFiles = (await this.#importFile(file)) && hasAllFiles
    // Only now: files that were damaged before an interruption still are, which people are told at the end.
    if (writtenNotes.has(note.id)) return
    if (hasAllFiles) return write({ kind: 'note', note })
    converter.markIncomplete(entry)
    // Links to damaged files keep their source.
    await write({ kind: 'note', note: converter.convert(entry, text).note })
  }

  /** Resolves to false for a file that can't be unpacked. */
  async #importFile(entry: ArchiveFile): Promise<boolean> {
    const { converter, folder, write } = this.#options
    const file = converter.fileOf(entry)
    if (this.#sent.has(file.id)) return true
    try {
      await pipeline(await entry.open(), createWriteStream(join(folder, file.storedAs), { flush: true }))
    } catch (error) {
      if (!isDamage(error)) throw error
      converter.markUnreadable(entry)
      this.#isWhole = false
      return false
    }
    this.#sent.add(file.id)
    await write({ kind: 'file', file })
    return true
  }
}

import { join } from 'node:path'
import { sql } from 'kysely'
import { now } from '../database/clock.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { ensureFolder } from '../files/resourceFolders.ts'
import { writeNoteIndex } from '../notes/noteIndex.ts'
import { writeAttachments, writeReferences } from '../notes/noteLinks.ts'
import { writeNoteTags } from '../notes/noteTags.ts'
import { incompleteOriginOf } from './archive/idFrom.ts'
import type { TagRecord } from './convert/tagRecords.ts'
import type { ImportJobTable } from './importTables.ts'
import type { ImportedFile, ImportedNote, KnownContent, ListedFile, ListedNote } from './messages.ts'

/** The job was cancelled, or its account deleted. */
export class JobStopped extends Error {}

interface WriterOptions {
  database: Database
  files: FileStore
  job: ImportJobTable
  /** Folder of unpacked files. */
  folder: string
}

type Count = 'importedNoteCount' | 'importedAssetCount'

/**
 * Writes the notes and files of an archive. Each call is atomic, so an interrupted import can resume without
 * duplicates.
 */
export class ImportWriter {
  readonly #options: WriterOptions

  constructor(options: WriterOptions) {
    this.#options = options
  }

  /** Finds notes and files that exist already, and updates the job's count of skipped notes. */
  async readKnown({ notes, files }: { notes: ListedNote[]; files: ListedFile[] }): Promise<KnownContent> {
    const { database, job } = this.#options
    const written = <Row extends { id: string }>(rows: Row[]) => new Set(rows.map(({ id }) => id))
    const [writtenNotes, writtenFiles] = [
      await database.selectFrom('importedNote').select('noteId as id').where('jobId', '=', job.id).execute(),
      await database.selectFrom('importedFile').select('fileId as id').where('jobId', '=', job.id).execute(),
    ]
    const isSkipping = job.duplicatePolicy === 'SKIP'
    const sameNotes = isSkipping ? await this.#sameNotes(notes) : new Map<string, string>()
    const incompleteNotes = isSkipping ? await this.#incompleteNotes(notes, sameNotes) : new Set<string>()
    const sameFiles = isSkipping ? await this.#sameFiles(files) : new Set<string>()
    await database
      .updateTable('importJob')
      .set({ skippedNoteCount: sameNotes.size })
      .where('id', '=', job.id)
      .execute()
    return {
      sameNotes,
      sameFiles,
      incompleteNotes,
      unlinkedNotes: await this.#unlinkedNotes([...sameNotes.values()]),
      takenIds: await this.#takenIds(notes.filter(({ id }) => !sameNotes.has(id))),
      writtenNotes: written(writtenNotes),
      writtenFiles: written(writtenFiles),
    }
  }

  /** References are written last, so an import that ended early lacks them. Notes that were edited since keep theirs. */
  async #unlinkedNotes(ids: string[]): Promise<Set<string>> {
    const rows = await this.#options.database
      .selectFrom(listed(ids))
      .innerJoin('importedNote', 'importedNote.noteId', 'listed.value')
      .innerJoin('importJob', 'importJob.id', 'importedNote.jobId')
      .innerJoin('note', 'note.id', 'importedNote.noteId')
      .select('note.id')
      .where('importJob.status', '!=', 'COMPLETED')
      .where('note.version', '=', 1)
      .execute()
    return new Set(rows.map(({ id }) => id))
  }

  async #takenIds(notes: ListedNote[]): Promise<Set<string>> {
    const { database, job } = this.#options
    const rows = await database
      .selectFrom(listed(notes.map(({ id }) => id)))
      .innerJoin('note', 'note.id', 'listed.value')
      .leftJoin('importedNote', 'importedNote.noteId', 'note.id')
      .select('note.id')
      .where((eb) => eb.or([eb('importedNote.jobId', 'is', null), eb('importedNote.jobId', '!=', job.id)]))
      .execute()
    return new Set(rows.map(({ id }) => id))
  }

  async #sameNotes(notes: ListedNote[]): Promise<Map<string, string>> {
    const { database, job } = this.#options
    const exported = notes
      .flatMap(({ exportedId, formerId }) => [exportedId, formerId])
      .filter((id) => id !== undefined)
    const own = await database
      .selectFrom(listed(exported))
      .innerJoin('note', 'note.id', 'listed.value')
      .select('note.id')
      .where(isOwn(job.ownerId))
      .where('trashed', '=', 0)
      .execute()
    const imported = await database
      .selectFrom(listed(notes.flatMap(({ origin, olderOrigin = origin }) => [origin, olderOrigin])))
      .innerJoin('importedNote', 'importedNote.origin', 'listed.value')
      .innerJoin('note', 'note.id', 'importedNote.noteId')
      .select(['importedNote.origin', 'note.id'])
      .where('importedNote.ownerId', '=', job.ownerId)
      .where('importedNote.jobId', '!=', job.id)
      .where('trashed', '=', 0)
      .execute()
    const ownIds = new Set(own.map(({ id }) => id))
    const byOrigin = new Map(imported.map(({ origin, id }) => [origin, id]))
    return new Map(
      notes.flatMap(({ id, origin, olderOrigin = origin, exportedId = '', formerId = '' }) => {
        const here = [exportedId, formerId].find((one) => ownIds.has(one))
        const same = here ?? byOrigin.get(origin) ?? byOrigin.get(olderOrigin)
        return same ? [[id, same]] : []
      }),
    )
  }

  async #incompleteNotes(notes: ListedNote[], sameNotes: ReadonlyMap<string, string>): Promise<Set<string>> {
    const others = notes.filter(({ id }) => !sameNotes.has(id))
    const incomplete = await this.#sameNotes(
      others.map(({ id, origin }) => ({ id, origin: incompleteOriginOf(origin) })),
    )
    return new Set(incomplete.keys())
  }

  async #sameFiles(files: ListedFile[]): Promise<Set<string>> {
    const { database, job } = this.#options
    const imported = await database
      .selectFrom(listed(files.map(({ origin }) => origin)))
      .innerJoin('importedFile', 'importedFile.origin', 'listed.value')
      .innerJoin('file', 'file.id', 'importedFile.fileId')
      .select('importedFile.origin')
      .where('importedFile.ownerId', '=', job.ownerId)
      .where('importedFile.jobId', '!=', job.id)
      .where('trashed', '=', 0)
      .execute()
    const origins = new Set(imported.map(({ origin }) => origin))
    return new Set(files.filter(({ origin }) => origins.has(origin)).map(({ id }) => id))
  }

  /** Call it in the transaction that writes the counted item. */
  async #count(database: Database, count: Count) {
    const { numUpdatedRows } = await database
      .updateTable('importJob')
      .set((eb) => ({ [count]: eb(count, '+', 1), changedAt: Date.now() }))
      .where('id', '=', this.#options.job.id)
      .where('status', '=', 'IMPORTING')
      .executeTakeFirstOrThrow()
    if (numUpdatedRows === 0n) throw new JobStopped()
  }

  async writeFile(file: ImportedFile) {
    const { files, folder } = this.#options
    // Outside the transaction: a slow file storage would hold up everybody.
    await files.adopt(join(folder, file.storedAs), file.storedAs)
    try {
      await this.#enterFile(file)
    } catch (error) {
      await files.remove(file.storedAs)
      throw error
    }
  }

  async #enterFile({ origin, createdAt, folder, metadata, ...file }: ImportedFile) {
    const { database, job } = this.#options
    await database.transaction().execute(async (transaction) => {
      await this.#count(transaction, 'importedAssetCount')
      await transaction
        .insertInto('file')
        .values({
          ...file,
          ownerId: job.ownerId,
          noteId: null,
          position: 0,
          folderId: folder && (await ensureFolder(transaction, job.ownerId, folder)),
          metadataJson: JSON.stringify(metadata),
          createdAt: createdAt.getTime(),
        })
        .execute()
      await transaction
        .insertInto('importedFile')
        .values({ fileId: file.id, ownerId: job.ownerId, jobId: job.id, origin })
        .execute()
    })
  }

  async writeNote({ origin, olderOrigin, exportedId, formerId, fileIds, metadata, ...note }: ImportedNote) {
    const { database, job } = this.#options
    const { ownerId } = job
    await database.transaction().execute(async (transaction) => {
      await this.#count(transaction, 'importedNoteCount')
      await transaction
        .insertInto('note')
        .values({
          ...note,
          ownerId,
          version: 1,
          pinnedAt: note.isTop ? now() : 0,
          unpinnedAt: 0,
          trashed: false,
          metadataJson: JSON.stringify(metadata ?? {}),
          createdAt: note.createdAt.getTime(),
          updatedAt: note.updatedAt.getTime(),
        })
        .execute()
      await writeNoteIndex(transaction, note.id)
      if (note.content.includes('#')) await writeNoteTags(transaction, ownerId, note.id, note.content)
      if (fileIds.length > 0) await writeAttachments(transaction, ownerId, note.id, fileIds)
      await transaction
        .insertInto('importedNote')
        .values({
          noteId: note.id,
          ownerId,
          jobId: job.id,
          origin,
          exportedId: formerId ?? exportedId ?? null,
        })
        .execute()
    })
  }

  /** A tag that has an icon or a place here keeps it. */
  writeTag = ({ path, icon, sortOrder }: TagRecord) => {
    const { database, job } = this.#options
    return database
      .updateTable('tag')
      .set({
        icon: sql`coalesce(icon, ${icon})`,
        sortOrder: sql`iif(sortOrder = 0, ${sortOrder}, sortOrder)`,
      })
      .where('ownerId', '=', job.ownerId)
      .where('path', '=', path)
      .execute()
  }

  writeReferences = (noteId: string, toNoteIds: string[]) => {
    const { database, job } = this.#options
    return database
      .transaction()
      .execute((transaction) => writeReferences(transaction, job.ownerId, noteId, toNoteIds))
  }
}

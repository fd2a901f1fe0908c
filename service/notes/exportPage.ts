import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { ExportedFile, ExportedNote, Note, NoteExportPage } from '../../src/contracts/notes/note.ts'
import type { noteInputs } from '../../src/contracts/notes/noteInputs.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { filePath } from '../files/filePath.ts'
import { filesShownIn } from './filesInUse.ts'
import { isTagged } from './noteParts.ts'
import { readNotes } from './readNotes.ts'
import { shortenPage } from './shortenPage.ts'

type Input = z.output<typeof noteInputs.exportPage>

interface Place {
  createdAt: number
  id: string
}

const byCreation = (one: Place, other: Place) =>
  one.createdAt - other.createdAt || (one.id < other.id ? -1 : 1)

/**
 * Pages through notes by creation time, including archived ones, so that notes created during an export don't shift its
 * pages.
 */
export async function readExportPage(
  database: Database,
  ownerId: string,
  { tagPath, from, to, cursor, limit, snapshotAt = new Date().toISOString() }: Input,
): Promise<NoteExportPage> {
  let scope = database.selectFrom('note').where('ownerId', '=', ownerId).where('shelf', '!=', 'trash')
  if (from) scope = scope.where('createdAt', '>=', Date.parse(from))
  // Includes the whole second.
  if (to) scope = scope.where('createdAt', '<', (Math.floor(Date.parse(to) / 1000) + 1) * 1000)
  if (tagPath) scope = scope.where(isTagged(ownerId, tagPath))
  const { total } = await scope.select((eb) => eb.fn.countAll<number>().as('total')).executeTakeFirstOrThrow()

  let page = scope.select(['id', 'createdAt']).orderBy('createdAt').orderBy('id').limit(limit)
  if (cursor) {
    const [, time, id = ''] = /^(-?\d+)_(.+)$/.exec(cursor) ?? []
    if (!time) throw new TRPCError({ code: 'BAD_REQUEST', message: 'Begin this export again.' })
    page = page.where(({ eb, refTuple, tuple }) =>
      eb(refTuple('createdAt', 'id'), '>', tuple(Number(time), id)),
    )
  }
  // The index has them in order on each shelf. For both together, SQLite would sort all notes for each page.
  const shelves = await Promise.all(
    (['notes', 'archive'] as const).map((shelf) => page.where('shelf', '=', shelf).execute()),
  )
  const rows = shelves.flat().sort(byCreation).slice(0, limit)
  const notes = await shortenPage(database, rows)
  const last = rows.length === limit || notes.length < rows.length ? notes.at(-1) : undefined
  const items = await readNotes(
    database,
    ownerId,
    notes.map(({ id }) => id),
  )
  return {
    items: await withFormerIds(database, items),
    files: await readFilesOf(database, ownerId, items),
    total,
    snapshotAt,
    ...(last && { nextCursor: `${last.createdAt}_${last.id}` }),
  }
}

async function withFormerIds(database: Database, notes: Note[]): Promise<ExportedNote[]> {
  const unchanged = notes.filter(({ historyCount }) => historyCount === 0)
  const imported = await database
    .selectFrom(listed(unchanged.map(({ id }) => id)))
    .innerJoin('importedNote', 'importedNote.noteId', 'listed.value')
    .select(['noteId', 'exportedId'])
    .execute()
  const formerIds = new Map(imported.map(({ noteId, exportedId }) => [noteId, exportedId ?? undefined]))
  return notes.map((note) => ({ ...note, formerId: formerIds.get(note.id) }))
}

/** The files that notes have, or name in their text or metadata. */
async function readFilesOf(database: Database, ownerId: string, notes: Note[]): Promise<ExportedFile[]> {
  const files = await database
    .selectFrom(listed([...new Set(filesShownIn(JSON.stringify(notes)))]))
    .innerJoin('file', 'file.storedAs', 'listed.value')
    .where(isOwn(ownerId))
    .select(['id', 'name', 'storedAs', 'mime', 'metadataJson', 'createdAt'])
    .select(({ selectFrom }) =>
      selectFrom('resourceFolder').select('path').whereRef('id', '=', 'file.folderId').as('folder'),
    )
    .execute()
  return files.map(({ storedAs, metadataJson, createdAt, ...file }) => ({
    ...file,
    path: filePath({ storedAs }),
    metadata: JSON.parse(metadataJson),
    createdAt: new Date(createdAt),
  }))
}

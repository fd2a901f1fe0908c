import { setImmediate } from 'node:timers/promises'
import { sql } from 'kysely'
import { beginningOf } from './beginningOf.ts'
import { embed } from './embed.ts'
import type { NoteIndex } from './findIndex.ts'
import { hashOf, piecesOf } from './piecesOf.ts'

/** How many pieces are sent and written at once. */
const batchSize = 32

/** Milliseconds until notes that were changed in the meantime come first. */
const longestRun = 10_000

/** The notes that the index should hold. */
const indexable = ({ database, userId }: NoteIndex) =>
  database
    .selectFrom('note')
    .leftJoin('embeddedNote', 'embeddedNote.noteId', 'note.id')
    .where('ownerId', '=', userId)
    .where('shelf', '!=', 'trash')

const isIndexed = ({ modelName }: NoteIndex) =>
  sql<0 | 1>`(embeddedNote.version IS note.version AND embeddedNote.model IS ${modelName})`

export const countIndexed = (index: NoteIndex) =>
  indexable(index)
    .select([
      sql<number>`count(*)`.as('total'),
      sql<number>`total(${isIndexed(index)})`.as('indexed'),
      sql<number>`total(pieces)`.as('pieces'),
    ])
    .executeTakeFirstOrThrow()

/** The notes that are left, last changed first, each with the number of pieces that newer notes have in the index. */
function listChanged(index: NoteIndex) {
  const notes = indexable(index).select([
    'note.id',
    isIndexed(index).as('isIndexed'),
    sql<number>`total(pieces * ${isIndexed(index)}) OVER (ORDER BY updatedAt DESC, note.id DESC)`.as('newer'),
  ])
  return index.database
    .selectFrom(notes.as('note'))
    .select(['id', 'newer'])
    .where('isIndexed', '=', 0)
    .execute()
}

async function readPieces({ database }: NoteIndex, id: string) {
  const note = await database
    .selectFrom('note')
    .select(['id', 'version', 'title', 'content'])
    .where('id', '=', id)
    .executeTakeFirst()
  return note && { ...note, pieces: piecesOf(note).map((text) => ({ text, textHash: hashOf(text) })) }
}

type SplitNote = NonNullable<Awaited<ReturnType<typeof readPieces>>>

/** Whether the index has no room for what is left: notes that were changed last come first. */
export async function isFull(index: NoteIndex): Promise<boolean> {
  const [next] = await listChanged(index)
  if (!next) return false
  const note = await readPieces(index, next.id)
  return next.newer + (note?.pieces.length ?? 0) > index.limit
}

/** Indexes changed notes for some seconds. Returns false when there is nothing left to do. */
export async function indexNotes(index: NoteIndex, signal?: AbortSignal): Promise<boolean> {
  const end = Date.now() + longestRun
  let batch: SplitNote[] = []
  let [notes, pieces] = [0, 0]
  for (const { id, newer } of await listChanged(index)) {
    if (signal?.aborted || Date.now() > end) break
    const note = await readPieces(index, id)
    if (!note) continue
    if (newer + pieces + note.pieces.length > index.limit) break
    notes++
    pieces += note.pieces.length
    batch.push(note)
    if (batch.length < batchSize && piecesIn(batch).length < batchSize) continue
    await writeNotes(index, batch, signal)
    batch = []
    // Yield to pending requests.
    await setImmediate()
  }
  if (batch.length > 0) await writeNotes(index, batch, signal)
  if (pieces > 0) await makeRoom(index)
  return notes > 0
}

const piecesIn = (notes: readonly SplitNote[]) =>
  notes.flatMap(({ id, pieces }) => pieces.map((piece) => ({ ...piece, noteId: id })))

/** Only pieces whose text has changed are sent. */
async function writeNotes(index: NoteIndex, notes: readonly SplitNote[], signal?: AbortSignal) {
  const keyOf = ({ noteId, textHash }: { noteId: string; textHash: string }) => `${noteId} ${textHash}`
  const pieces = piecesIn(notes)
  const wanted = new Set(pieces.map(keyOf))
  const ids = notes.map(({ id }) => id)
  const stored = await readStoredPieces(index, ids)
  const kept = new Set(stored.filter((piece) => piece.isUsable && wanted.has(keyOf(piece))).map(keyOf))
  const missing = pieces.filter((piece) => !kept.has(keyOf(piece)))
  const vectors = await embed(
    index.model,
    missing.map(({ text }) => text),
    signal,
  )
  const stale = stored.filter((piece) => !kept.has(keyOf(piece))).map(({ id }) => id)

  await index.database.transaction().execute(async (transaction) => {
    // Some may have been deleted in the meantime.
    const left = await transaction.selectFrom('note').select('id').where('id', 'in', ids).execute()
    const isLeft = new Set(left.map(({ id }) => id))
    if (stale.length > 0) await transaction.deleteFrom('embeddedPiece').where('id', 'in', stale).execute()
    for (const { id, version, content, pieces } of notes) {
      if (!isLeft.has(id)) continue
      const model = index.modelName
      const row = { version, model, pieces: pieces.length, beginningHash: beginningOf(content) }
      await transaction
        .insertInto('embeddedNote')
        .values({ ...row, noteId: id })
        .onConflict((conflict) => conflict.column('noteId').doUpdateSet(row))
        .execute()
    }
    const rows = missing.flatMap(({ noteId, textHash }, position) =>
      isLeft.has(noteId) ? (vectors[position] ?? []).map((vector) => ({ noteId, textHash, vector })) : [],
    )
    if (rows.length > 0) await transaction.insertInto('embeddedPiece').values(rows).execute()
  })
}

const readStoredPieces = ({ database, modelName }: NoteIndex, noteIds: string[]) =>
  database
    .selectFrom('embeddedPiece')
    .innerJoin('embeddedNote', 'embeddedNote.noteId', 'embeddedPiece.noteId')
    .select(['embeddedPiece.id', 'embeddedPiece.noteId', 'textHash'])
    .select(sql<0 | 1>`(model = ${modelName} AND version >= 0)`.as('isUsable'))
    .where('embeddedPiece.noteId', 'in', noteIds)
    .execute()

/** Gives up the notes that nobody has changed for longest. */
async function makeRoom(index: NoteIndex) {
  const summed = indexable(index).select([
    'note.id',
    sql<number>`total(pieces) OVER (ORDER BY updatedAt DESC, note.id DESC)`.as('sum'),
  ])
  await index.database
    .with('summed', () => summed)
    .deleteFrom('embeddedNote')
    .where('noteId', 'in', (notes) => notes.selectFrom('summed').select('id').where('sum', '>', index.limit))
    .execute()
}

/** Lets the model read all notes again. They are found as before until their turn comes. */
export async function indexAnew({ database, userId }: NoteIndex) {
  await database
    .updateTable('embeddedNote')
    .set({ version: -1 })
    .where('noteId', 'in', (notes) => notes.selectFrom('note').select('id').where('ownerId', '=', userId))
    .execute()
}

import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { Note, NoteKind, RelatedNotes } from '../../../src/contracts/notes/note.ts'
import { readNotes } from '../../notes/readNotes.ts'
import { shortenPage } from '../../notes/shortenPage.ts'
import { findModelFor, type Owner } from '../models/findModels.ts'
import { inWords } from '../models/inWords.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { beginningOf } from './beginningOf.ts'
import { embed, toBytes } from './embed.ts'
import { findOpenIndex, isRefusal, noteFailure } from './failures.ts'
import type { NoteIndex } from './findIndex.ts'
import { passageOf } from './passageOf.ts'
import { rerank } from './rerank.ts'
import { readSearchSettings } from './searchSettings.ts'

interface Search {
  query: string
  type?: NoteKind
  limit: number
}

/** Characters that count of a query, as of a piece of a note. */
const longestQuery = 1000

/** Milliseconds that somebody who searches would wait. */
const patience = 20_000

/** How many notes a model for reranking compares. */
const mostCandidates = 50

/** A note, and which of its pieces is most like the search. */
interface Hit {
  note: Note
  textHash: string
}

/** Finds notes by what they are about, the best first. Rejects if that is not possible now. */
export const searchByMeaning = async (owner: Owner, search: Search): Promise<Note[]> =>
  (await findByMeaning(owner, search)).map(({ note }) => note)

export async function findByMeaning(owner: Owner, { query, ...search }: Search): Promise<Hit[]> {
  const index = await findOpenIndex(owner)
  if (!index) {
    const message = 'AI search has no model that its provider accepts.'
    throw new TRPCError({ code: 'PRECONDITION_FAILED', message })
  }
  const text = query.trim().slice(0, longestQuery)
  if (!text) return []
  const { mostNotes, isReranked } = await readSearchSettings(index.database, index.userId)
  const ranker = isReranked
    ? await findModelFor(owner.database, owner.userId, 'rerank', owner.settings)
    : undefined
  const limit = Math.min(search.limit, mostNotes)
  const vector = await embedQuery(index, text)
  if (!vector) return []
  const found = await findLike(index, vector, {
    ...search,
    limit: ranker ? mostCandidates : limit,
  })
  const hits = (await readFound(index, found)).map((note) => ({
    note,
    textHash: found.find(({ id }) => id === note.id)?.textHash ?? '',
  }))
  return (ranker ? await inBetterOrder(ranker, text, hits) : hits).slice(0, limit)
}

/** Finds notes like a text. For the beginning of a note its stored vectors do, as each request costs money. */
export async function findRelated(owner: Owner, search: Search): Promise<RelatedNotes> {
  const index = await findOpenIndex(owner)
  if (!index) return { mode: 'lexical', items: [] }
  const stored = await vectorOfNote(index, search.query)
  if (!stored) return { mode: 'embedding', items: await searchByMeaning(owner, search) }
  const { mostNotes } = await readSearchSettings(index.database, index.userId)
  const limit = Math.min(search.limit, mostNotes)
  return {
    mode: 'embedding',
    items: await readFound(index, await findLike(index, stored, { ...search, limit })),
  }
}

/** Undefined if the model refuses this text alone. */
async function embedQuery(index: NoteIndex, query: string): Promise<Uint8Array | undefined> {
  const answer = embed(index.model, [query], AbortSignal.timeout(patience)).catch(async (error) => {
    // The search is not offered again until the provider accepts the model.
    if (isRefusal(error)) await noteFailure(index, error)
    throw error
  })
  const [vectors] = await inWords(answer)
  return vectors?.[0]
}

/** The mean of the vectors of a note that begins with this text. */
async function vectorOfNote({ database, userId, modelName }: NoteIndex, text: string) {
  const rows = await database
    .selectFrom('embeddedNote')
    .innerJoin('note', 'note.id', 'embeddedNote.noteId')
    .innerJoin('embeddedPiece', 'embeddedPiece.noteId', 'embeddedNote.noteId')
    .select(['embeddedNote.noteId', 'vector'])
    .where('beginningHash', '=', beginningOf(text))
    .where('ownerId', '=', userId)
    .where('model', '=', modelName)
    .execute()
  const [first] = rows
  if (!first) return undefined
  const sum = new Array<number>(first.vector.length).fill(0)
  for (const { noteId, vector } of rows) {
    if (noteId !== first.noteId) continue
    const numbers = new Int8Array(vector)
    const length = Math.hypot(...numbers) || 1
    numbers.forEach((number, position) => {
      sum[position] = (sum[position] ?? 0) + number / length
    })
  }
  return toBytes(sum)
}

interface Found {
  id: string
  /** The piece that is most alike. */
  textHash: string
}

/** The notes nearest to a vector. Each counts with its best piece. */
async function findLike(
  { database, userId, modelName }: NoteIndex,
  vector: Uint8Array,
  { type, limit }: Omit<Search, 'query'>,
): Promise<Found[]> {
  const { leastScore } = await readSearchSettings(database, userId)
  let pieces = database
    .selectFrom('note')
    .innerJoin('embeddedNote', 'embeddedNote.noteId', 'note.id')
    .innerJoin('embeddedPiece', 'embeddedPiece.noteId', 'note.id')
    .select(['note.id', 'textHash'])
    .select(sql<number>`vec_distance_cosine(vec_int8(vector), vec_int8(${vector}))`.as('distance'))
    .where('ownerId', '=', userId)
    .where('shelf', '!=', 'trash')
    .where('model', '=', modelName)
    // One vector of another length fails the whole query, and a provider may change its model.
    .where(sql`length(vector)`, '=', vector.length)
  if (type) pieces = pieces.where('type', '=', type)
  return (
    database
      .with(
        (cte) => cte('piece').materialized(),
        () => pieces,
      )
      .selectFrom('piece')
      // SQLite takes the other columns from the row with the least distance.
      .select(['id', 'textHash', ({ fn }) => fn.min('distance').as('least')])
      .groupBy('id')
      .having(({ fn }) => fn.min('distance'), '<=', 1 - leastScore)
      .orderBy('least')
      .limit(limit)
      .execute()
  )
}

async function readFound({ database, userId }: NoteIndex, found: Found[]) {
  const notes = await shortenPage(database, found)
  return readNotes(
    database,
    userId,
    notes.map(({ id }) => id),
  )
}

/** Lets a second model compare the notes with the query. If it fails, the order by likeness stands. */
async function inBetterOrder(ranker: ModelServer, query: string, hits: Hit[]) {
  if (hits.length === 0) return hits
  const order = await rerank(ranker, query, hits.map(passageOf)).catch(() => [])
  const first = order.flatMap((position) => hits[position] ?? [])
  return [...first, ...hits.filter((hit) => !first.includes(hit))]
}

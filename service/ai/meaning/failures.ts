import { hash } from 'node:crypto'
import type { Owner } from '../models/findModels.ts'
import { ModelRefusal } from '../models/ModelServer.ts'
import { findIndex, type NoteIndex } from './findIndex.ts'

/** Milliseconds until the next try. Doubled after each failure. */
const [shortestWait, longestWait] = [10_000, 300_000]

/** Another key or address is worth a try at once. */
const serverOf = ({ model: { baseURL, modelKey, key } }: NoteIndex) =>
  hash('sha256', [baseURL, modelKey, key].join('\n'), 'base64url')

/** Why nothing is sent to the model for some time. Undefined if its last answer was good. */
export const readFailure = (index: NoteIndex) =>
  index.database
    .selectFrom('embeddingFailure')
    .select(['times', 'retryAt', 'isRefusal'])
    .where('ownerId', '=', index.userId)
    .where('server', '=', serverOf(index))
    .executeTakeFirst()

/** The index, unless the provider refuses its model: people are then told so, and nothing more is sent for them. */
export async function findOpenIndex(owner: Owner): Promise<NoteIndex | undefined> {
  const index = await findIndex(owner)
  const failure = index && (await readFailure(index))
  return failure?.isRefusal === 1 ? undefined : index
}

export async function noteFailure(index: NoteIndex, error: unknown) {
  const times = ((await readFailure(index))?.times ?? 0) + 1
  const failure = {
    server: serverOf(index),
    times,
    retryAt: Date.now() + Math.min(shortestWait * 2 ** (times - 1), longestWait),
    isRefusal: isRefusal(error),
  }
  await index.database
    .insertInto('embeddingFailure')
    .values({ ...failure, ownerId: index.userId })
    .onConflict((conflict) => conflict.column('ownerId').doUpdateSet(failure))
    .execute()
}

/** The provider does not accept the key, the account or the model. Other failures pass by themselves. */
export const isRefusal = (error: unknown) =>
  error instanceof ModelRefusal &&
  error.status >= 400 &&
  error.status < 500 &&
  ![408, 429].includes(error.status)

export const forgetFailure = ({ database, userId }: NoteIndex) =>
  database.deleteFrom('embeddingFailure').where('ownerId', '=', userId).execute()

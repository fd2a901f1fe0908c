import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import type {
  MarketplaceComment,
  MarketplacePage,
} from '../../../src/contracts/apps/marketplace/marketplace.ts'
import type { appMarketplaceInputs } from '../../../src/contracts/apps/marketplace/marketplaceInputs.ts'
import { now } from '../../database/clock.ts'
import type { Database } from '../../database/openDatabase.ts'
import { refusal } from '../../http/refusal.ts'
import { readCursor, writeCursor } from '../pageCursor.ts'

const comments = (database: Database) =>
  database
    .selectFrom('appComment')
    .innerJoin('user', 'user.id', 'ownerId')
    .select(['appComment.id', 'name', 'email', 'appComment.createdAt', 'body'])

type Row = Awaited<ReturnType<ReturnType<typeof comments>['execute']>>[number]

const toComment = ({ id, name, email, createdAt, body }: Row): MarketplaceComment => ({
  id,
  // Some accounts have no other name than an address, even one from before, which is nobody's business.
  authorName: (name || email).replace(/^([^\s@]+)@\S+$/, '$1'),
  createdAt: new Date(createdAt),
  body,
})

/** The newest first. */
export async function listComments(
  database: Database,
  { appId, cursor, limit }: z.output<typeof appMarketplaceInputs.listComments>,
): Promise<MarketplacePage<MarketplaceComment>> {
  let query = comments(database).where('appId', '=', appId)
  if (cursor) {
    const { time, id } = readCursor(cursor)
    query = query.where(sql<boolean>`(appComment.createdAt, appComment.id) < (${time}, ${id})`)
  }
  const rows = await query
    .orderBy('appComment.createdAt', 'desc')
    .orderBy('appComment.id', 'desc')
    .limit(limit + 1)
    .execute()
  const shown = rows.slice(0, limit)
  const last = rows.length > limit ? shown.at(-1) : undefined
  return {
    items: shown.map(toComment),
    ...(last && { nextCursor: writeCursor({ time: last.createdAt, id: last.id }) }),
  }
}

/** Milliseconds for which the same first words are the same comment. People who never got the answer send them again. */
const repeatedWithin = 86_400_000

/** Comments of one person on an App. */
const most = 200

export async function createComment(
  database: Database,
  ownerId: string,
  { appId, body }: z.output<typeof appMarketplaceInputs.createComment>,
): Promise<MarketplaceComment> {
  const listing = await database
    .selectFrom('appListing')
    .select('appId')
    .where('appId', '=', appId)
    .executeTakeFirst()
  if (!listing) {
    throw new TRPCError({ code: 'NOT_FOUND', message: 'The marketplace does not list this App.' })
  }
  const createdAt = now()
  const sent = await comments(database)
    .where((row) => row.and({ appId, ownerId, firstBody: body }))
    .where('appComment.createdAt', '>', createdAt - repeatedWithin)
    .executeTakeFirst()
  if (sent) return toComment(sent)
  const { written } = await database
    .selectFrom('appComment')
    .where((row) => row.and({ appId, ownerId }))
    .select(({ fn }) => fn.countAll<number>().as('written'))
    .executeTakeFirstOrThrow()
  if (written >= most) throw refusal('You have written too much here.')
  const id = randomUUID()
  await database
    .insertInto('appComment')
    .values({ id, appId, ownerId, createdAt, body, firstBody: body })
    .execute()
  return toComment(await comments(database).where('appComment.id', '=', id).executeTakeFirstOrThrow())
}

export async function updateComment(
  database: Database,
  ownerId: string,
  { commentId, body }: z.output<typeof appMarketplaceInputs.updateComment>,
) {
  const own = database.updateTable('appComment').where('id', '=', commentId).where('ownerId', '=', ownerId)
  const { numUpdatedRows } = await own.set({ body }).executeTakeFirstOrThrow()
  if (numUpdatedRows === 0n) {
    throw new TRPCError({ code: 'NOT_FOUND', message: 'This comment does not exist.' })
  }
}

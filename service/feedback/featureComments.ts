import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { FeatureRequestComment } from '../../src/contracts/feedback/featureRequest.ts'
import type { featureRequestInputs } from '../../src/contracts/feedback/feedbackInputs.ts'
import { isAdministrator } from '../accounts/administrators.ts'
import { now } from '../database/clock.ts'
import { commentTotals, requireRoom } from '../publishing/commentRoom.ts'
import type { MemberVisit } from '../publishing/Visit.ts'
import { authorOf, readRequest } from './readFeatureRequests.ts'

const comments = ({ database }: MemberVisit, requestId: string) =>
  database
    .selectFrom('featureComment')
    .innerJoin('user', 'user.id', 'featureComment.ownerId')
    .where('requestId', '=', requestId)
    .orderBy('featureComment.createdAt')
    .select(['featureComment.id', 'body', 'ownerId', 'user.name', 'user.image'])

type Row = Awaited<ReturnType<ReturnType<typeof comments>['execute']>>[number]

async function toComments(visit: MemberVisit, rows: Row[]): Promise<FeatureRequestComment[]> {
  const { database, userId } = visit
  const mayDeleteAll = await isAdministrator(database, userId)
  return Promise.all(
    rows.map(async (row) => ({
      id: row.id,
      body: row.body,
      author: await authorOf(visit, row),
      canDelete: mayDeleteAll || row.ownerId === userId,
    })),
  )
}

/** Oldest first. */
export async function listComments(visit: MemberVisit, requestId: string): Promise<FeatureRequestComment[]> {
  await readRequest(visit, requestId)
  return toComments(visit, await comments(visit, requestId).execute())
}

/** Sent again after a lost answer, it is there once, with its last words. */
export async function createComment(
  visit: MemberVisit,
  { id = randomUUID(), featureRequestId, body }: z.output<typeof featureRequestInputs.createComment>,
): Promise<FeatureRequestComment> {
  const { database, userId } = visit
  const { canEdit: isAuthor } = await readRequest(visit, featureRequestId)
  const others = database
    .selectFrom('featureComment')
    .where('requestId', '=', featureRequestId)
    .where('id', '!=', id)
  const totals = await others.select(commentTotals(userId, 'body')).executeTakeFirstOrThrow()
  requireRoom(totals, isAuthor)
  await database
    .insertInto('featureComment')
    .values({ id, requestId: featureRequestId, ownerId: userId, body, createdAt: now() })
    .onConflict((conflict) =>
      conflict.column('id').doUpdateSet({ body }).where('featureComment.ownerId', '=', userId),
    )
    .execute()
  const written = comments(visit, featureRequestId).where('featureComment.id', '=', id)
  const [created] = await toComments(visit, await written.execute())
  if (!created) throw noSuchComment()
  return created
}

export async function deleteComment({ database, userId }: MemberVisit, id: string) {
  let comment = database.deleteFrom('featureComment').where('id', '=', id)
  if (!(await isAdministrator(database, userId))) comment = comment.where('ownerId', '=', userId)
  const { numDeletedRows } = await comment.executeTakeFirstOrThrow()
  if (numDeletedRows === 0n) throw noSuchComment()
}

const noSuchComment = () => new TRPCError({ code: 'NOT_FOUND', message: 'This comment does not exist.' })

import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { FeatureRequestComment } from '../../src/contracts/feedback/featureRequest.ts'
import type { featureRequestInputs } from '../../src/contracts/feedback/feedbackInputs.ts'
import { isAdministrator } from '../accounts/administrators.ts'
import { now } from '../database/clock.ts'
import type { MemberVisit } from '../publishing/Visit.ts'
import { authorOf, readRequest } from './readFeatureRequests.ts'

/** Oldest first. */
export async function listComments(visit: MemberVisit, requestId: string): Promise<FeatureRequestComment[]> {
  await readRequest(visit, requestId)
  const { database, userId } = visit
  const mayDeleteAll = await isAdministrator(database, userId)
  const rows = await database
    .selectFrom('featureComment')
    .innerJoin('user', 'user.id', 'featureComment.ownerId')
    .where('requestId', '=', requestId)
    .orderBy('featureComment.createdAt')
    .select(['featureComment.id', 'body', 'ownerId', 'user.name', 'user.image'])
    .execute()
  return Promise.all(
    rows.map(async (row) => ({
      id: row.id,
      body: row.body,
      author: await authorOf(visit, row),
      canDelete: mayDeleteAll || row.ownerId === userId,
    })),
  )
}

export async function createComment(
  visit: MemberVisit,
  { featureRequestId, body }: z.output<typeof featureRequestInputs.createComment>,
): Promise<FeatureRequestComment> {
  await readRequest(visit, featureRequestId)
  const id = randomUUID()
  await visit.database
    .insertInto('featureComment')
    .values({ id, requestId: featureRequestId, ownerId: visit.userId, body, createdAt: now() })
    .execute()
  const created = (await listComments(visit, featureRequestId)).find((comment) => comment.id === id)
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

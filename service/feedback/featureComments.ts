import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { FeatureRequestComment } from '../../src/contracts/featureRequest.ts'
import type { featureRequestInputs } from '../../src/contracts/inputs/feedbackInputs.ts'
import { isAdministrator } from '../accounts/administrators.ts'
import { now } from '../notes/clock.ts'
import { boardFileUrl } from './boardFiles.ts'
import { type BoardVisit, readRequest } from './featureRequests.ts'

/** Oldest first. */
export async function listComments(visit: BoardVisit, requestId: string): Promise<FeatureRequestComment[]> {
  await readRequest(visit, requestId)
  const { database, sharing, userId } = visit
  const mayDeleteAll = await isAdministrator(database, userId)
  const rows = await database
    .selectFrom('featureComment')
    .innerJoin('user', 'user.id', 'featureComment.ownerId')
    .where('requestId', '=', requestId)
    .orderBy('featureComment.createdAt')
    .select(['featureComment.id', 'body', 'ownerId', 'user.name', 'user.image'])
    .execute()
  return rows.map(({ id, body, ownerId, name, image }) => ({
    id,
    body,
    author: { name, image: image && boardFileUrl(sharing.tickets, image) },
    canDelete: mayDeleteAll || ownerId === userId,
  }))
}

export async function createComment(
  visit: BoardVisit,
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

export async function deleteComment({ database, userId }: BoardVisit, id: string) {
  let comment = database.deleteFrom('featureComment').where('id', '=', id)
  if (!(await isAdministrator(database, userId))) comment = comment.where('ownerId', '=', userId)
  const { numDeletedRows } = await comment.executeTakeFirstOrThrow()
  if (numDeletedRows === 0n) throw noSuchComment()
}

const noSuchComment = () => new TRPCError({ code: 'NOT_FOUND', message: 'This comment does not exist.' })

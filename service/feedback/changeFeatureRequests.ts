import { randomUUID } from 'node:crypto'
import type { z } from 'zod'
import type { FeatureRequest } from '../../src/contracts/feedback/featureRequest.ts'
import type { featureRequestInputs } from '../../src/contracts/feedback/feedbackInputs.ts'
import { now } from '../database/clock.ts'
import type { MemberVisit } from '../publishing/Visit.ts'
import { assertOwnPictures } from './boardFiles.ts'
import { noSuchRequest, readRequest } from './readFeatureRequests.ts'

type Input<Name extends keyof typeof featureRequestInputs> = z.output<(typeof featureRequestInputs)[Name]>

/** Sent again after a lost answer, it is there once, with its last words and pictures. */
export async function createRequest(
  visit: MemberVisit,
  { id = randomUUID(), attachmentIds, ...request }: Input<'create'>,
): Promise<FeatureRequest> {
  const fileIds = [...new Set(attachmentIds)]
  await assertOwnPictures(visit.database, visit.userId, fileIds)
  await visit.database.transaction().execute(async (transaction) => {
    const { numInsertedOrUpdatedRows } = await transaction
      .insertInto('featureRequest')
      .values({
        ...request,
        id,
        ownerId: visit.userId,
        roadmapStatus: null,
        stagedAt: null,
        hidden: false,
        createdAt: now(),
      })
      .onConflict((conflict) =>
        conflict.column('id').doUpdateSet(request).where('featureRequest.ownerId', '=', visit.userId),
      )
      .executeTakeFirstOrThrow()
    if (!numInsertedOrUpdatedRows) throw noSuchRequest()
    await transaction.deleteFrom('featureImage').where('requestId', '=', id).execute()
    const images = fileIds.map((fileId, position) => ({ requestId: id, fileId, position }))
    if (images.length > 0) await transaction.insertInto('featureImage').values(images).execute()
  })
  return readRequest(visit, id)
}

/** Replaces the user's vote; 0 removes it. */
export async function vote(visit: MemberVisit, { id, value }: Input<'vote'>) {
  await readRequest(visit, id)
  const { database, userId } = visit
  if (value === 0) {
    await database
      .deleteFrom('featureVote')
      .where('requestId', '=', id)
      .where('ownerId', '=', userId)
      .execute()
  } else {
    await database
      .insertInto('featureVote')
      .values({ requestId: id, ownerId: userId, value })
      .onConflict((conflict) => conflict.columns(['requestId', 'ownerId']).doUpdateSet({ value }))
      .execute()
  }
  const { score, upvoteCount, downvoteCount, viewerVote } = await readRequest(visit, id)
  return { score, upvoteCount, downvoteCount, viewerVote }
}

/** For administrators. Hidden requests are not listed for anyone. */
export async function administerRequest(
  visit: MemberVisit,
  { id, roadmapStatus, hidden }: Input<'adminUpdate'>,
): Promise<FeatureRequest> {
  const request = await readRequest(visit, id)
  const stage = roadmapStatus !== undefined && { roadmapStatus, stagedAt: roadmapStatus && now() }
  const change = { ...stage, ...(hidden && { hidden }) }
  if (Object.keys(change).length > 0) {
    await visit.database.updateTable('featureRequest').set(change).where('id', '=', id).execute()
  }
  return hidden ? request : readRequest(visit, id)
}

/** Only administrators may omit the owner, to delete any request. */
export async function deleteRequest({ database }: MemberVisit, id: string, ownerId?: string) {
  let request = database.deleteFrom('featureRequest').where('id', '=', id)
  if (ownerId !== undefined) request = request.where('ownerId', '=', ownerId)
  const { numDeletedRows } = await request.executeTakeFirstOrThrow()
  if (numDeletedRows === 0n) throw noSuchRequest()
}

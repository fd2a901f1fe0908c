import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import type {
  FeatureRequest,
  FeatureRequestImage,
  FeatureRequestPage,
} from '../../src/contracts/featureRequest.ts'
import type { featureRequestInputs } from '../../src/contracts/inputs/feedbackInputs.ts'
import { filePath } from '../files/filePath.ts'
import { now } from '../notes/clock.ts'
import type { MemberVisit } from '../publishing/Visit.ts'
import { assertOwnPictures, boardFileUrl } from './boardFiles.ts'

type Input<Name extends keyof typeof featureRequestInputs> = z.output<(typeof featureRequestInputs)[Name]>

/** Who looks at the board. */
export type BoardVisit = MemberVisit

const noSuchRequest = () => new TRPCError({ code: 'NOT_FOUND', message: 'This request does not exist.' })

const votes = (value: 1 | -1) =>
  sql<number>`(SELECT count(*) FROM featureVote WHERE requestId = featureRequest.id AND value = ${value})`

const score = sql<number>`(SELECT ifnull(sum(value), 0) FROM featureVote WHERE requestId = featureRequest.id)`

const commentCount = sql<number>`(SELECT count(*) FROM featureComment WHERE requestId = featureRequest.id)`

/** All requests that were not hidden. */
const requests = ({ database, userId }: BoardVisit) =>
  database
    .selectFrom('featureRequest')
    .innerJoin('user', 'user.id', 'featureRequest.ownerId')
    .leftJoin('featureVote', (join) =>
      join.onRef('featureVote.requestId', '=', 'featureRequest.id').on('featureVote.ownerId', '=', userId),
    )
    .where('hidden', '=', 0)
    .selectAll('featureRequest')
    .select(['user.name', 'user.image', 'featureVote.value'])
    .select([
      votes(1).as('upvoteCount'),
      votes(-1).as('downvoteCount'),
      score.as('score'),
      commentCount.as('commentCount'),
    ])

type Row = Awaited<ReturnType<ReturnType<typeof requests>['execute']>>[number]

/** Pictures that their owner has deleted since are left out. */
async function readImages({ database, sharing }: BoardVisit, ids: string[]) {
  if (ids.length === 0) return new Map<string, FeatureRequestImage[]>()
  const rows = await database
    .selectFrom('featureImage')
    .innerJoin('file', 'file.id', 'featureImage.fileId')
    .where('requestId', 'in', ids)
    .where('trashed', '=', 0)
    .orderBy('featureImage.position')
    .select(['requestId', 'file.id', 'file.name', 'file.storedAs'])
    .execute()
  const images = rows.map(({ requestId, id, name, storedAs }) => ({
    requestId,
    image: { id, name, url: boardFileUrl(sharing.tickets, filePath({ storedAs })) },
  }))
  return new Map(
    [...Map.groupBy(images, ({ requestId }) => requestId)].map(([id, own]) => [
      id,
      own.map(({ image }) => image),
    ]),
  )
}

async function toFeatureRequests(visit: BoardVisit, rows: Row[]): Promise<FeatureRequest[]> {
  const images = await readImages(
    visit,
    rows.map(({ id }) => id),
  )
  return rows.map((row) => ({
    id: row.id,
    title: row.title,
    description: row.description,
    category: row.category,
    roadmapStatus: row.roadmapStatus,
    score: row.score,
    upvoteCount: row.upvoteCount,
    downvoteCount: row.downvoteCount,
    viewerVote: row.value ?? 0,
    commentCount: row.commentCount,
    images: images.get(row.id) ?? [],
    author: { name: row.name, image: row.image && boardFileUrl(visit.sharing.tickets, row.image) },
    canEdit: row.ownerId === visit.userId,
    createdAt: new Date(row.createdAt),
  }))
}

const orders = {
  newest: sql`featureRequest.createdAt`,
  score,
  comments: commentCount,
}

export async function listRequests(
  visit: BoardVisit,
  { sort, page, category, limit }: Input<'list'>,
): Promise<FeatureRequestPage> {
  let found = requests(visit)
  if (category) found = found.where('category', '=', category)
  // The extra request tells whether another page follows.
  const rows = await found
    .orderBy(orders[sort], 'desc')
    .orderBy('featureRequest.createdAt', 'desc')
    .limit(limit + 1)
    .offset(page * limit)
    .execute()
  return { items: await toFeatureRequests(visit, rows.slice(0, limit)), hasMore: rows.length > limit }
}

/** The latest placed first. */
export async function readRoadmap(visit: BoardVisit): Promise<FeatureRequest[]> {
  const rows = await requests(visit)
    .where('roadmapStatus', 'is not', null)
    .orderBy('stagedAt', 'desc')
    .execute()
  return toFeatureRequests(visit, rows)
}

export async function readRequest(visit: BoardVisit, id: string): Promise<FeatureRequest> {
  const rows = await requests(visit).where('featureRequest.id', '=', id).execute()
  const [request] = await toFeatureRequests(visit, rows)
  if (!request) throw noSuchRequest()
  return request
}

export async function createRequest(
  visit: BoardVisit,
  { attachmentIds, ...request }: Input<'create'>,
): Promise<FeatureRequest> {
  const fileIds = [...new Set(attachmentIds)]
  await assertOwnPictures(visit.database, visit.userId, fileIds)
  const id = randomUUID()
  await visit.database.transaction().execute(async (transaction) => {
    await transaction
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
      .execute()
    const images = fileIds.map((fileId, position) => ({ requestId: id, fileId, position }))
    if (images.length > 0) await transaction.insertInto('featureImage').values(images).execute()
  })
  return readRequest(visit, id)
}

/** Replaces the user's earlier vote; 0 takes it back. */
export async function vote(visit: BoardVisit, { id, value }: Input<'vote'>) {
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

/** For administrators. A hidden request is gone from the board for everybody. */
export async function administerRequest(
  visit: BoardVisit,
  { id, roadmapStatus, hidden }: Input<'adminUpdate'>,
): Promise<FeatureRequest> {
  const request = await readRequest(visit, id)
  const stage = roadmapStatus !== undefined && { roadmapStatus, stagedAt: roadmapStatus && now() }
  const change = { ...stage, ...(hidden !== undefined && { hidden }) }
  if (Object.keys(change).length > 0) {
    await visit.database.updateTable('featureRequest').set(change).where('id', '=', id).execute()
  }
  return hidden ? request : readRequest(visit, id)
}

/** Without an owner, which only administrators may leave out, anybody's request. */
export async function deleteRequest({ database }: BoardVisit, id: string, ownerId?: string) {
  let request = database.deleteFrom('featureRequest').where('id', '=', id)
  if (ownerId !== undefined) request = request.where('ownerId', '=', ownerId)
  const { numDeletedRows } = await request.executeTakeFirstOrThrow()
  if (numDeletedRows === 0n) throw noSuchRequest()
}

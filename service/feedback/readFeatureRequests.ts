import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import type {
  FeatureRequest,
  FeatureRequestAuthor,
  FeatureRequestPage,
} from '../../src/contracts/feedback/featureRequest.ts'
import type { featureRequestInputs } from '../../src/contracts/feedback/feedbackInputs.ts'
import type { Database } from '../database/openDatabase.ts'
import { filePath } from '../files/filePath.ts'
import { openPicture } from '../publishing/openPicture.ts'
import type { MemberVisit } from '../publishing/Visit.ts'
import { boardShare } from './boardFiles.ts'

export const noSuchRequest = () =>
  new TRPCError({ code: 'NOT_FOUND', message: 'This request does not exist.' })

const votes = (value: 1 | -1) =>
  sql<number>`(SELECT count(*) FROM featureVote WHERE requestId = featureRequest.id AND value = ${value})`

const score = sql<number>`(SELECT ifnull(sum(value), 0) FROM featureVote WHERE requestId = featureRequest.id)`

const commentCount = sql<number>`(SELECT count(*) FROM featureComment WHERE requestId = featureRequest.id)`

/** All visible requests. */
const requests = ({ database, userId }: MemberVisit) =>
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

/** Grouped by request. Skips deleted images. */
async function readPictures(database: Database, requestIds: string[]) {
  const rows = await database
    .selectFrom('featureImage')
    .innerJoin('file', 'file.id', 'featureImage.fileId')
    .where('requestId', 'in', requestIds)
    .where('trashed', '=', 0)
    .orderBy('featureImage.position')
    .select(['requestId', 'file.id', 'file.name', 'file.storedAs'])
    .execute()
  return Map.groupBy(rows, ({ requestId }) => requestId)
}

/** The public profile of a participant. */
export const authorOf = async (
  visit: MemberVisit,
  { ownerId, name, image }: { ownerId: string; name: string; image: string | null },
): Promise<FeatureRequestAuthor> => ({
  name,
  image: await openPicture(visit, { id: ownerId, image }, boardShare),
})

async function toFeatureRequests(visit: MemberVisit, rows: Row[]) {
  const { database, sharing, userId } = visit
  const pictures = await readPictures(
    database,
    rows.map(({ id }) => id),
  )
  const toFeatureRequest = async (row: Row): Promise<FeatureRequest> => ({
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
    images: (pictures.get(row.id) ?? []).map(({ id, name, storedAs }) => ({
      id,
      name,
      url: sharing.tickets.pathWithTicket(filePath({ storedAs }), boardShare),
    })),
    author: await authorOf(visit, row),
    canEdit: row.ownerId === userId,
    createdAt: new Date(row.createdAt),
  })
  return Promise.all(rows.map(toFeatureRequest))
}

const orders = {
  newest: sql`featureRequest.createdAt`,
  score,
  comments: commentCount,
}

export async function listRequests(
  visit: MemberVisit,
  { sort, page, category, limit }: z.output<typeof featureRequestInputs.list>,
): Promise<FeatureRequestPage> {
  let found = requests(visit)
  if (category) found = found.where('category', '=', category)
  // Fetches one extra row to detect a next page.
  const rows = await found
    .orderBy(orders[sort], 'desc')
    .orderBy('featureRequest.createdAt', 'desc')
    .limit(limit + 1)
    .offset(page * limit)
    .execute()
  return { items: await toFeatureRequests(visit, rows.slice(0, limit)), hasMore: rows.length > limit }
}

/** Latest additions first. */
export async function readRoadmap(visit: MemberVisit): Promise<FeatureRequest[]> {
  const rows = await requests(visit)
    .where('roadmapStatus', 'is not', null)
    .orderBy('stagedAt', 'desc')
    .execute()
  return toFeatureRequests(visit, rows)
}

export async function readRequest(visit: MemberVisit, id: string): Promise<FeatureRequest> {
  const rows = await requests(visit).where('featureRequest.id', '=', id).execute()
  const [request] = await toFeatureRequests(visit, rows)
  if (!request) throw noSuchRequest()
  return request
}

import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { BlogComment } from '../../../src/contracts/publishing/blog.ts'
import { now } from '../../database/clock.ts'
import { commentTotals, requireRoom } from '../commentRoom.ts'
import { openPicture } from '../openPicture.ts'
import { refusalOf } from '../sharePassword.ts'
import type { MemberVisit, Visit } from '../Visit.ts'
import { assertReader } from './assertReader.ts'
import { type Blog, findPublicBlog } from './readBlog.ts'
import { authorName } from './shownAuthor.ts'

interface PostAddress {
  slug: string
  token: string
  password?: string
}

interface DiscussedPost {
  noteId: string
  token: string
  password: string | null
  blog: Blog
}

const noSuch = (what: string) => new TRPCError({ code: 'NOT_FOUND', message: `There is no such ${what}.` })

const otherPassword = 'This post has another password now. Load the page again.'

/** Everybody who may read a post may read its comments. */
async function findDiscussed(
  visit: Visit,
  { slug, token, password = '' }: PostAddress,
): Promise<DiscussedPost> {
  const { database, userId } = visit
  const post = await database
    .selectFrom('blogPost')
    .innerJoin('noteShare', 'noteShare.noteId', 'blogPost.noteId')
    .innerJoin('note', 'note.id', 'blogPost.noteId')
    .where('token', '=', token)
    .where('trashed', '=', 0)
    .select(['blogPost.noteId', 'blogPost.ownerId', 'token', 'expiresAt', 'sealedPassword'])
    .select((eb) => eb.fn<string | null>('unseal', ['sealedPassword']).as('password'))
    .executeTakeFirst()
  if (!post) throw noSuch('post')
  const blog = await findPublicBlog(database, { username: slug })
  if (!blog?.commentsEnabled || blog.ownerId !== post.ownerId) throw noSuch('post')
  const refusal = post.ownerId === userId ? undefined : refusalOf(visit, post, password)
  // People may be reading the post while its password changes.
  if (refusal?.hasPassword) throw new TRPCError({ code: 'FORBIDDEN', message: otherPassword })
  if (refusal) throw noSuch('post')
  return { noteId: post.noteId, token, password: post.password, blog }
}

const comments = ({ database }: Visit, noteId: string) =>
  database
    .selectFrom('blogComment')
    .innerJoin('user', 'user.id', 'blogComment.ownerId')
    .where('noteId', '=', noteId)
    .orderBy('blogComment.createdAt')
    .select(['blogComment.id', 'content', 'blogComment.createdAt', 'ownerId', 'name', 'image'])

type Row = Awaited<ReturnType<ReturnType<typeof comments>['execute']>>[number]

const pictureOf = async (
  visit: Visit,
  { token, password, blog }: DiscussedPost,
  { ownerId, image }: Row,
): Promise<string> =>
  ownerId === blog.ownerId && !blog.showAvatar
    ? ''
    : openPicture(visit, { id: ownerId, image }, token, password)

/** Applies the blog's display settings to its owner's comments. */
function toComment(visit: Visit, { blog }: DiscussedPost, row: Row, image: string): BlogComment {
  const { id, content, createdAt, ownerId, name } = row
  const isByOwner = ownerId === blog.ownerId
  return {
    id,
    content,
    createdAt: new Date(createdAt),
    author: { name: isByOwner ? authorName(blog) : name, image },
    isByOwner,
    canDelete: visit.userId === ownerId || visit.userId === blog.ownerId,
  }
}

export async function listComments(visit: Visit, address: PostAddress): Promise<BlogComment[]> {
  const post = await findDiscussed(visit, address)
  const rows = await comments(visit, post.noteId).execute()
  // Once for each author: a long discussion would take a query for each comment.
  const pictures = new Map<string, string>()
  for (const row of rows) {
    if (!pictures.has(row.ownerId)) pictures.set(row.ownerId, await pictureOf(visit, post, row))
  }
  return rows.map((row) => toComment(visit, post, row, pictures.get(row.ownerId) ?? ''))
}

interface NewComment extends PostAddress {
  id?: string
  readerId?: string
  content: string
}

/** Sent again after a lost answer, it is there once, with its last words. */
export async function createComment(
  visit: MemberVisit,
  { id = randomUUID(), readerId, content, ...address }: NewComment,
): Promise<BlogComment> {
  assertReader(visit, readerId)
  const post = await findDiscussed(visit, address)
  const { noteId } = post
  const others = visit.database.selectFrom('blogComment').where('noteId', '=', noteId).where('id', '!=', id)
  const totals = await others.select(commentTotals(visit.userId, 'content')).executeTakeFirstOrThrow()
  requireRoom(totals, post.blog.ownerId === visit.userId)
  await visit.database
    .insertInto('blogComment')
    .values({ id, noteId, ownerId: visit.userId, content, createdAt: now() })
    .onConflict((conflict) =>
      conflict
        .column('id')
        .doUpdateSet({ content })
        .where('blogComment.ownerId', '=', visit.userId)
        .where('blogComment.noteId', '=', noteId),
    )
    .execute()
  const row = await comments(visit, noteId).where('blogComment.id', '=', id).executeTakeFirstOrThrow()
  return toComment(visit, post, row, await pictureOf(visit, post, row))
}

/** Allowed for the author and for the blog's owner. */
export async function deleteComment({ database, userId }: MemberVisit, id: string) {
  const comment = await database
    .selectFrom('blogComment')
    .innerJoin('note', 'note.id', 'blogComment.noteId')
    .select('blogComment.id')
    .where('blogComment.id', '=', id)
    .where((eb) => eb.or([eb('blogComment.ownerId', '=', userId), eb('note.ownerId', '=', userId)]))
    .executeTakeFirst()
  if (!comment) throw noSuch('comment')
  await database.deleteFrom('blogComment').where('id', '=', id).execute()
}

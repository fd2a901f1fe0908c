import { noteAddress } from '../../../src/contracts/notes/noteAddress.ts'
import type { PublicShareReply } from '../../../src/contracts/publishing/publicShare.ts'
import { listed } from '../../database/listed.ts'
import type { Database } from '../../database/openDatabase.ts'
import { publicPosts } from './publicPosts.ts'
import type { Blog } from './readBlog.ts'

const noteId = /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/
const namedNote = new RegExp(`/detail/?\\?id=(${noteId.source})`, 'g')
/** An address that was pasted into the text, where it is a link of its own. */
const pastedAddress = new RegExp(`(https?://)([^\\s()<>"'/]+)${namedNote.source}`, 'g')

/**
 * Makes links to notes lead visitors to the posts of a blog. Of all others, and without a blog, only the words are left: they
 * would lead to the sign-in screen. Owners edit the text, and keep their links.
 */
export async function withPostLinks(
  database: Database,
  reply: PublicShareReply,
  blog?: Blog,
): Promise<PublicShareReply> {
  const { data, canManage } = reply
  const ids = Array.from(data?.content.matchAll(namedNote) ?? [], ([, id = '']) => id)
  if (!data || canManage || ids.length === 0) return reply
  const posts = blog
    ? await publicPosts(database)
        .where('blogPost.ownerId', '=', blog.ownerId)
        .where('note.id', 'in', ({ selectFrom }) => selectFrom(listed(ids)).select('value'))
        .select(['note.id', 'token'])
        .execute()
    : []
  const paths = new Map(posts.map(({ id, token }) => [id, `/@${blog?.username}/n/${token}`]))
  const content = data.content
    .replace(noteAddress, (address, site: string | undefined, id: string) =>
      // Other programs have such addresses, too.
      site && !noteId.test(id) ? address : (paths.get(id) ?? '#'),
    )
    .replace(pastedAddress, (address: string, scheme: string, site: string, id: string) =>
      paths.has(id) ? scheme + site + paths.get(id) : address.slice(scheme.length),
    )
  return { ...reply, data: { ...data, content } }
}

import { articleDescription, articleTitle } from '../../../src/contracts/publishing/articleFacts.ts'
import type { BlogSeo } from '../../../src/contracts/publishing/blog.ts'
import type { Visit } from '../Visit.ts'
import { openAuthor } from './blogProfile.ts'
import { publicPosts } from './publicPosts.ts'
import { type Blog, findPublicBlog } from './readBlog.ts'
import { readPost } from './readPost.ts'

/** Returns metadata of a public blog or post. */
export async function blogSeo(visitor: Visit, slug: string, token?: string): Promise<BlogSeo | undefined> {
  // Metadata must not depend on the session.
  const visit = { ...visitor, userId: undefined }
  const blog = await findPublicBlog(visit.database, { username: slug })
  if (!blog) return undefined
  return token === undefined ? seoOfBlog(visit, blog) : seoOfPost(visit, blog, token)
}

async function seoOfBlog(visit: Visit, blog: Blog): Promise<BlogSeo> {
  const { name, image } = await openAuthor(visit, blog)
  return {
    kind: 'blog',
    title: blog.seoTitle || blog.title,
    description: blog.seoDescription || blog.description,
    image: image || undefined,
    updatedAt: blog.updatedAt.toISOString(),
    author: name || undefined,
  }
}

async function seoOfPost(
  visit: Visit,
  { username, title }: Blog,
  token: string,
): Promise<BlogSeo | undefined> {
  const stored = await publicPosts(visit.database)
    .where('token', '=', token)
    .select('note.metadataJson')
    .executeTakeFirst()
  const { data, author, publishedAt } = stored ? await readPost(visit, { slug: username, token }) : {}
  if (!data || !publishedAt) return undefined
  const pictures = data.attachments.filter(({ mime }) => mime.startsWith('image/'))
  const { coverUrl } = JSON.parse(stored?.metadataJson ?? '{}')
  const picture = pictures.find(({ path }) => path.split('?')[0] === coverUrl) ?? pictures[0]
  return {
    kind: 'article',
    title: articleTitle(data) || title,
    siteTitle: title,
    description: articleDescription(data),
    image: picture ? `${picture.path}&preview=true` : author?.image || undefined,
    publishedAt: new Date(publishedAt).toISOString(),
    updatedAt: new Date(data.updatedAt).toISOString(),
    author: author?.name || undefined,
  }
}

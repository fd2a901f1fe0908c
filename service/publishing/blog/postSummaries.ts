import { setImmediate } from 'node:timers/promises'
import { withoutHiddenText } from '../../../src/contracts/notes/hiddenText.ts'
import { articleTitle, mainHeading, readingMinutes } from '../../../src/contracts/publishing/articleFacts.ts'
import { articleText, startOfArticle } from '../../../src/contracts/publishing/articleText.ts'
import type { BlogPostSummary } from '../../../src/contracts/publishing/blog.ts'
import { startOfText } from '../../../src/contracts/startOfText.ts'
import { listed } from '../../database/listed.ts'
import type { Database } from '../../database/openDatabase.ts'
import { ownCopy } from '../../http/ownCopy.ts'
import { tagPaths } from '../../notes/noteParts.ts'
import { nameOf } from '../../tags/tagTree.ts'

const longestExcerpt = 220

/** Lists show the tags of many posts together. */
const mostTags = 100

/** Trailing tags, which lists show separately. */
const tagsAtEnd = /(?:\s{1,9}#[^\s#]{1,200}){1,50}\s{0,9}$/

/** Returns the start of a post without its title heading. */
export function postExcerpt({ title, content }: { title: string | null; content: string }): string {
  const text = startOfArticle(content).replace(tagsAtEnd, '')
  const heading = title ? undefined : mainHeading(text)
  const excerpt = articleText(
    heading ? text.slice(0, heading.index) + text.slice(heading.index + heading[0].length) : text,
  )
  if (excerpt.length <= longestExcerpt) return excerpt
  // Cuts at a word boundary, and never inside a surrogate pair.
  const start = startOfText(excerpt, longestExcerpt).replace(/\s\S{0,20}$/, '')
  return `${start.replace(/[\s.,;:·…。，；：]+$/, '')}…`
}

/** What a post is called, with or without a title. A cut emoji would show as a question mark. */
export const postTitle = ({ title, excerpt }: Pick<BlogPostSummary, 'title' | 'excerpt'>): string =>
  title || startOfText(excerpt, 80)

type TextFacts = Pick<BlogPostSummary, 'title' | 'readingMinutes' | 'excerpt'>

/** By note and version, the oldest first. */
const known = new Map<string, TextFacts>()
const mostKnown = 5000

/** Reads one text at a time, and others are answered in between: a feed can list a hundred long posts. */
async function readText(database: Database, id: string, version: number): Promise<TextFacts | undefined> {
  const key = `${id} ${version}`
  if (!known.has(key)) await setImmediate()
  // Another request may have read it by now.
  const found = known.get(key)
  if (found) return found
  const note = await database
    .selectFrom('note')
    .select(['title', 'content', 'version'])
    .where('id', '=', id)
    .executeTakeFirst()
  // Deleted meanwhile.
  if (!note) return undefined
  const shown = { title: note.title, content: withoutHiddenText(note.content) }
  const facts = {
    title: ownCopy(articleTitle(shown)),
    readingMinutes: readingMinutes(shown.content),
    excerpt: ownCopy(postExcerpt(shown)),
  }
  const [oldest = ''] = known.size < mostKnown ? [] : known.keys()
  known.delete(oldest)
  known.set(`${id} ${note.version}`, facts)
  return facts
}

/** Returns summaries of posts in the given order. */
export async function postSummaries(database: Database, noteIds: string[]): Promise<BlogPostSummary[]> {
  const rows = await database
    .selectFrom(listed(noteIds))
    .innerJoin('note', 'note.id', 'listed.value')
    .innerJoin('noteShare', 'noteShare.noteId', 'note.id')
    .innerJoin('blogPost', 'blogPost.noteId', 'note.id')
    .orderBy('listed.key')
    .select(['note.id', 'version', 'token', 'type', 'publishedAt', 'note.updatedAt', tagPaths.as('tagPaths')])
    .execute()
  const summaries: BlogPostSummary[] = []
  for (const { id, version, token, type, publishedAt, updatedAt, tagPaths: pathsJson } of rows) {
    const text = await readText(database, id, version)
    if (!text) continue
    const paths: string[] = JSON.parse(pathsJson).slice(0, mostTags)
    const tags = paths.map((path) => ({ path, name: nameOf(path) }))
    const times = { publishedAt: new Date(publishedAt), updatedAt: new Date(updatedAt) }
    summaries.push({ token, type, ...times, ...text, tags })
  }
  return summaries
}

// Asks for the first page of a blog with 5,000 posts, as a visitor does, and compares the time with its budget.
import { sql } from 'kysely'
import type { Database } from '../../../service/database/openDatabase.ts'
import { buildClient } from '../../buildClient.ts'
import { sampleNotes } from '../feed/sampleNotes.ts'
import { seededService } from '../feed/seededService.ts'
import { percentile } from '../percentile.ts'
import { report } from '../report.ts'

const postCount = 5000
const runs = 20
/**
 * In milliseconds, as performance.now() counts them.
 */
const budget = 100

/** Publishes every note at the time of its creation. */
async function publishAll(database: Database, ownerId: string) {
  // measure() asks for the slug 'ann', so the two must stay the same.
  await database.updateTable('user').set({ username: 'ann' }).where('id', '=', ownerId).execute()
  await database
    .insertInto('blog')
    .values({
      ownerId,
      enabled: true,
      title: 'Ann',
      description: '',
      theme: 'paper',
      colorMode: 'light',
      showAvatar: true,
      showName: true,
      seoTitle: null,
      seoDescription: null,
      linksJson: '[]',
      commentsEnabled: true,
      hidePoweredBy: false,
      customDomain: null,
      isDomainVerified: false,
      updatedAt: Date.now(),
    })
    .execute()
  await sql`INSERT INTO noteShare (noteId, token, theme, showAuthor) SELECT id, id, 'paper', 1 FROM note`.execute(
    database,
  )
  await sql`INSERT INTO blogPost (noteId, ownerId, publishedAt) SELECT id, ownerId, createdAt FROM note`.execute(
    database,
  )
}

async function measure(address: string, name: string, filter: object) {
  // The shape of a tRPC batch with a single call, numbered 0. The answer is therefore an array, of
  // which the first element is taken below.
  const input = encodeURIComponent(JSON.stringify({ 0: { json: { slug: 'ann', page: 1, ...filter } } }))
  const times: number[] = []
  for (let run = 0; run < runs; run++) {
    const start = performance.now()
    const answer = await fetch(`${address}/trpc/blog.home?batch=1&input=${input}`)
    const [{ result }] = await answer.json()
    // Taken after the body has been read and parsed, so the time covers the whole answer and not
    // just its headers.
    times.push(performance.now() - start)
    // An empty page would come back quickly and seem to meet the budget. A failed call has no
    // `result` and throws here as well.
    if (result.data.json.posts.length === 0) throw new Error('The blog is empty')
  }
  // The middle value of 20 runs, so a slow first request hardly counts.
  report(name, percentile(times, 50), budget)
}

await buildClient()
const service = await seededService(sampleNotes(postCount), publishAll)
try {
  await measure(service.address, 'A blog of 5,000 posts', {})
  await measure(service.address, 'The posts with a tag', { tag: 'journal' })
  await measure(service.address, 'The posts with a word', { query: 'garden' })
} finally {
  // Runs even when a measurement throws, and the error still ends the script.
  service.close()
}

import { sql } from 'kysely'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'

/** Bytes of the texts in one answer. Hundreds of the longest notes would fill the memory of the service. */
const longestTexts = 20_000_000

/** How many texts of these sizes fit into one answer, the first at the least. */
export function countFitting(sizes: readonly number[], most = longestTexts): number {
  let total = 0
  const end = sizes.findIndex((size, index) => {
    total += size
    return total > most && index > 0
  })
  return end < 0 ? sizes.length : end
}

/** Ends a page of notes where its texts become too long together, after the first note at the earliest. */
export async function shortenPage<Row extends { id: string }>(
  database: Database,
  page: Row[],
): Promise<Row[]> {
  const notes = await database
    .selectFrom(listed(page.map(({ id }) => id)))
    .innerJoin('note', 'note.id', 'listed.value')
    .orderBy('listed.key')
    .select(sql<number>`octet_length(content)`.as('size'))
    .execute()
  return page.slice(0, countFitting(notes.map(({ size }) => size)))
}

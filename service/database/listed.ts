import { sql } from 'kysely'

/**
 * A list as one parameter and a table of its own. SQLite takes some thirty thousand parameters at most, and a long
 * note can name more tags than that.
 */
export const listed = (values: readonly string[]) =>
  sql<{ key: number; value: string }>`(SELECT key, value FROM json_each(${JSON.stringify(values)}))`.as(
    'listed',
  )

/** Says which of the listed rows are the user's. Without the plus, SQLite reads all that they have to find a few. */
export const isOwn = (ownerId: string) => sql<boolean>`+ownerId = ${ownerId}`

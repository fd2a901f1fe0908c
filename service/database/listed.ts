import { sql } from 'kysely'

/**
 * Passes a list as one JSON parameter and reads it as a table. SQLite limits parameters to 32,766, and a long note can
 * have more tags.
 */
export const listed = (values: readonly string[]) =>
  sql<{ key: number; value: string }>`(SELECT key, value FROM json_each(${JSON.stringify(values)}))`.as(
    'listed',
  )

/** Filters by owner. The plus keeps SQLite from using the owner's index, which would read all of the user's rows. */
export const isOwn = (ownerId: string) => sql<boolean>`+ownerId = ${ownerId}`

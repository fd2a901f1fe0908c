import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'

export const isWithin = (path: string, parent: string) => path === parent || path.startsWith(`${parent}/`)

export const noSuchTag = () => new TRPCError({ code: 'NOT_FOUND', message: 'This tag does not exist.' })

/** Returns all tags of a user, including unused ones, and the one with this id. */
export async function ownTags(database: Database, ownerId: string, id: string) {
  const tags = await database.selectFrom('tag').selectAll().where('ownerId', '=', ownerId).execute()
  const tag = tags.find((one) => one.id === id)
  if (!tag) throw noSuchTag()
  return { tag, tags, within: tags.filter(({ path }) => isWithin(path, tag.path)) }
}

/** For the condition of a query: an account can have more tags than a query may have parameters. */
export const idsOf = (tags: { id: string }[]) =>
  sql<string>`(SELECT value FROM ${listed(tags.map(({ id }) => id))})`

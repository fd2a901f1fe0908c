import { type RawBuilder, sql } from 'kysely'
import type { z } from 'zod'
import type { appDataInputs } from '../../../src/contracts/apps/appDataInputs.ts'
import type { DataTypeSpec } from '../../../src/contracts/apps/manifest/dataType.ts'
import type { Database } from '../../database/openDatabase.ts'
import { countFitting } from '../../notes/shortenPage.ts'
import type { RunningApp } from '../hostSessions.ts'
import { DataRefusal } from './DataRefusal.ts'
import { toEntity } from './entities.ts'

type Query = z.output<typeof appDataInputs.queryEntities>
type Index = DataTypeSpec['indexes'][number]

/** What SQLite compares. It has no booleans. */
type Scalar = string | number | null

const refusal = () => new DataRefusal(400, 'INVALID_QUERY')

function toScalar(value: unknown, { kind }: Index): Scalar {
  if (value === null) return null
  if (typeof value === 'boolean' && kind === 'boolean') return Number(value)
  if (typeof value === 'number' && kind === 'number') return value
  if (typeof value === 'string' && (kind === 'string' || kind === 'datetime')) return value
  throw refusal()
}

/** Times are compared as such, because texts with different offsets have another order. */
const comparable = (value: RawBuilder<unknown>, { kind }: Index) =>
  kind === 'datetime' ? sql`julianday(${value})` : value

const fieldOf = (index: Index) => comparable(sql`json_extract(dataJson, ${`$.${index.field}`})`, index)

const operators = { lt: sql`<`, lte: sql`<=`, gt: sql`>`, gte: sql`>=`, eq: sql`IS` }

function condition({ operator, value }: Query['filters'][number], index: Index): RawBuilder<boolean> {
  const parameter = (item: unknown) => comparable(sql`${toScalar(item, index)}`, index)
  if (operator !== 'in') return sql<boolean>`${fieldOf(index)} ${operators[operator]} ${parameter(value)}`
  if (!Array.isArray(value) || value.length > 100) throw refusal()
  return sql<boolean>`${fieldOf(index)} IN (${sql.join(value.map(parameter))})`
}

/** A page begins behind the last record of the one before, so that new records don't shift it. */
interface Cursor {
  value: Scalar
  id: string
}

const writeCursor = (cursor: Cursor) => Buffer.from(JSON.stringify(cursor)).toString('base64url')

function readCursor(text: string): Cursor {
  try {
    const { value, id } = JSON.parse(Buffer.from(text, 'base64url').toString())
    if (typeof id === 'string' && ['string', 'number'].includes(typeof value)) return { value, id }
  } catch {
    // Refused below.
  }
  throw refusal()
}

/** Bytes of the records on a page. An App can't receive much more at once. */
const longestPage = 200_000

export async function queryEntities(
  database: Database,
  { installationId, manifest }: RunningApp,
  { typeKey, status, filters, sort, cursor, limit }: Query,
) {
  const type = manifest.dataTypes.find((other) => other.typeKey === typeKey)
  if (!type) throw new DataRefusal(400, 'UNKNOWN_TYPE')
  const findIndex = (field: string, use: 'filterable' | 'sortable') => {
    const index = type.indexes.find((other) => other.field === field && other[use])
    if (!index) throw refusal()
    return index
  }
  const isColumn = sort.field === 'createdAt' || sort.field === 'updatedAt'
  const sorted = isColumn ? sql.ref(sort.field) : fieldOf(findIndex(sort.field, 'sortable'))
  // Nothing compares with NULL, so records without the field would be lost between two pages.
  const position = sql<Scalar>`ifnull(${sorted}, '')`

  let query = database
    .selectFrom('appEntity')
    .selectAll()
    .select(position.as('position'))
    .where('installationId', '=', installationId)
    .where('typeKey', '=', typeKey)
  if (status !== 'all') query = query.where('trashedAt', status === 'active' ? 'is' : 'is not', null)
  for (const filter of filters) query = query.where(condition(filter, findIndex(filter.field, 'filterable')))
  if (cursor) {
    const { value, id } = readCursor(cursor)
    const isBehind = sort.direction === 'asc' ? sql`>` : sql`<`
    query = query.where(sql<boolean>`(${position}, id) ${isBehind} (${value}, ${id})`)
  }
  const rows = await query
    .orderBy(position, sort.direction)
    .orderBy('id', sort.direction)
    .limit(limit + 1)
    .execute()
  const page = rows.slice(0, limit)
  const sizes = page.map(({ size }) => size)
  const items = page.slice(0, countFitting(sizes, longestPage))
  const last = rows.length > items.length ? items.at(-1) : undefined
  return {
    items: items.map(toEntity),
    nextCursor: last ? writeCursor({ value: last.position, id: last.id }) : null,
  }
}

import type { ViewEntity } from '../document/installViewBridge.ts'
import type { MessageOf } from '../messages/customViewMessage.ts'
import { textOrEmpty } from './textOrEmpty.ts'

interface DevEntity extends ViewEntity {
  typeKey: string
  idempotencyKey?: string
}

/** The records of a view under development, by id. */
export type DevEntityStore = Map<string, DevEntity>

function create(payload: Record<string, unknown>, store: DevEntityStore): DevEntity {
  const key = typeof payload.idempotencyKey === 'string' ? payload.idempotencyKey : undefined
  const known = key !== undefined && [...store.values()].find(({ idempotencyKey }) => idempotencyKey === key)
  if (known) return known
  const now = new Date().toISOString()
  const entity: DevEntity = {
    id: `dev_entity_${crypto.randomUUID()}`,
    typeKey: textOrEmpty(payload.typeKey),
    data: payload.data,
    version: 1,
    trashedAt: null,
    createdAt: now,
    updatedAt: now,
    ...(key !== undefined && { idempotencyKey: key }),
  }
  store.set(entity.id, entity)
  return entity
}

function query({ typeKey, status, limit = 20 }: Record<string, unknown>, store: DevEntityStore) {
  const items = [...store.values()]
    .filter((entity) => entity.typeKey === typeKey)
    .filter(({ trashedAt }) => status === 'all' || (status === 'trashed') === (trashedAt !== null))
    .sort((a, b) => (a.updatedAt < b.updatedAt ? 1 : a.updatedAt > b.updatedAt ? -1 : 0))
  return { items: items.slice(0, Number(limit)), nextCursor: null }
}

/** Applies an operation to the in-memory records of a view under development. */
export function applyDevEntityOperation(
  { operation, payload }: Pick<MessageOf<'entity'>, 'operation' | 'payload'>,
  store: DevEntityStore,
) {
  if (operation === 'create') return create(payload, store)
  if (operation === 'query') return query(payload, store)
  const entity = store.get(textOrEmpty(payload.entityId))
  if (!entity) throw new Error('ENTITY_NOT_FOUND')
  if (entity.version !== payload.baseVersion) throw new Error('VERSION_CONFLICT')
  const now = new Date().toISOString()
  const changes = {
    update: { data: payload.data },
    trash: { trashedAt: now },
    restore: { trashedAt: null },
  }[operation]
  const changed = { ...entity, ...changes, version: entity.version + 1, updatedAt: now }
  store.set(changed.id, changed)
  return changed
}

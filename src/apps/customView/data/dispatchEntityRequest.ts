import type { MessageOf } from '../messages/customViewMessage.ts'
import { applyDevEntityOperation, type DevEntityStore } from './applyDevEntityOperation.ts'
import type { HostDataClient } from './createHostDataClient.ts'
import { textOrEmpty } from './textOrEmpty.ts'

/** Handles a view's request for its records. `store` is set for views under development. */
export async function dispatchEntityRequest(
  message: Pick<MessageOf<'entity'>, 'operation' | 'payload'>,
  store: DevEntityStore | undefined,
  entities: HostDataClient['entities'] | undefined,
): Promise<unknown> {
  if (store) return applyDevEntityOperation(message, store)
  if (!entities) throw new Error('DATA_CLIENT_UNAVAILABLE')
  const { operation, payload } = message
  const id = textOrEmpty(payload.entityId)
  const baseVersion = Number(payload.baseVersion)
  if (operation === 'create') return entities.create(payload)
  if (operation === 'query') return entities.query(payload)
  if (operation === 'update') return entities.update(id, { data: payload.data, baseVersion })
  return entities[operation](id, baseVersion)
}

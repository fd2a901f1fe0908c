import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import type { CustomViewMessage } from '../messages/customViewMessage.ts'

/** The permissions that a request needs: of each list, one is enough. */
function neededFor(message: CustomViewMessage): Capability[][] {
  // Pictures belong to a record, which the first one creates.
  if (message.action === 'asset-upload') return [['assets:own:write'], ['data:own:write']]
  if (message.action === 'asset-url') return [['assets:own:read']]
  if (message.action === 'entity') {
    return message.operation === 'query' ? [['data:own:read']] : [['data:own:write']]
  }
  if (message.action !== 'storage') return []
  return message.operation === 'get'
    ? [['state:own:read', 'data:own:read']]
    : [['state:own:write', 'data:own:write']]
}

/** Names the permission without which the service will refuse this request of a view, once its App is installed. */
export function findMissingPermission(
  message: CustomViewMessage,
  granted: readonly Capability[],
): Capability | undefined {
  const isMissing = (choice: Capability[]) => !choice.some((capability) => granted.includes(capability))
  return neededFor(message).find(isMissing)?.[0]
}

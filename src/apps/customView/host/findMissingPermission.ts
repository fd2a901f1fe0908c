import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import type { CustomViewMessage } from '../messages/customViewMessage.ts'

/** The permissions for a request, one of which is enough. */
function neededFor(message: CustomViewMessage): Capability[] {
  if (message.action === 'asset-upload') return ['assets:own:write']
  if (message.action === 'asset-url') return ['assets:own:read']
  if (message.action === 'entity') {
    return message.operation === 'query' ? ['data:own:read'] : ['data:own:write']
  }
  if (message.action !== 'storage') return []
  return message.operation === 'get'
    ? ['state:own:read', 'data:own:read']
    : ['state:own:write', 'data:own:write']
}

/** Names the permission without which the service will refuse this request of a view, once its App is installed. */
export function findMissingPermission(
  message: CustomViewMessage,
  granted: readonly Capability[],
): Capability | undefined {
  const needed = neededFor(message)
  return needed.some((capability) => granted.includes(capability)) ? undefined : needed[0]
}

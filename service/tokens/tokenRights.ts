import type { TokenScope } from '../../src/contracts/tokens/agentToken.ts'

/** The routers that a token may open. Account, settings and tokens stay closed to all of them. */
const openRouters = new Set(['note', 'tag', 'search', 'attachment', 'resourceFolder'])

/** The scope that a token needs for a procedure, or undefined if none opens it. */
export function neededScope(path: string, isChange: boolean): TokenScope | undefined {
  const [router = ''] = path.split('.')
  if (!openRouters.has(router)) return undefined
  return isChange ? 'note:write' : 'note:read'
}

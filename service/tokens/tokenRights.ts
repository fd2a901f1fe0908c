import type { TokenScope } from '../../src/contracts/tokens/agentToken.ts'

/** Routers that access tokens can call. Accounts, settings and tokens are excluded. */
const openRouters = new Set(['note', 'tag', 'search', 'attachment', 'resourceFolder'])

/** Returns the scope required for a procedure, or undefined if tokens can't call it. */
export function neededScope(path: string, isChange: boolean): TokenScope | undefined {
  const [router = ''] = path.split('.')
  if (!openRouters.has(router)) return undefined
  return isChange ? 'note:write' : 'note:read'
}

/** Removes the passwords of links from all notes in an answer. People use passwords more than once. */
export function removeSharePasswords(answer: unknown) {
  if (typeof answer !== 'object' || answer === null) return
  if ('sharePassword' in answer) answer.sharePassword = null
  for (const part of Object.values(answer)) removeSharePasswords(part)
}

import { isLoopbackHost } from '../../src/contracts/apps/development/devSession.ts'

/** Whether a page may see Apps under development: one of this machine, or of an origin that the developer has named. */
export function isPermittedOrigin(origin: string | undefined, named: readonly string[]): boolean {
  if (!origin || !URL.canParse(origin)) return false
  return isLoopbackHost(new URL(origin).hostname) || named.includes(origin)
}

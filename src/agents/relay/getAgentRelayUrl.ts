import { getApiOrigin } from '../../transport/apiOrigin.ts'

const ownMachine = ['localhost', '127.0.0.1']

/** Returns the relay's URL: the service's own, unless the build sets another. Throws if the connection is not encrypted. */
export function getAgentRelayUrl(
  origin: string = import.meta.env.VITE_AGENT_RELAY_ORIGIN?.trim() ?? '',
): string {
  const url = new URL(origin || getApiOrigin().replace(/^http/, 'ws'))
  if (url.protocol !== 'wss:' && !(url.protocol === 'ws:' && ownMachine.includes(url.hostname))) {
    throw new Error('The agent relay must use wss: away from this machine')
  }
  return new URL('/connect', url).href
}

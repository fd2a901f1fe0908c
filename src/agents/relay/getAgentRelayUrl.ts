import { getApiOrigin } from '../../transport/apiOrigin.ts'

const ownMachine = ['localhost', '127.0.0.1']

/** The address of the relay: the service's own, unless the build names another. Throws if others could listen there. */
export function getAgentRelayUrl(
  origin: string = import.meta.env.VITE_AGENT_RELAY_ORIGIN?.trim() ?? '',
): string {
  const url = new URL(origin || getApiOrigin().replace(/^http/, 'ws'))
  if (url.protocol !== 'wss:' && !(url.protocol === 'ws:' && ownMachine.includes(url.hostname))) {
    throw new Error('The agent relay must use wss: away from this machine')
  }
  return new URL('/connect', url).href
}

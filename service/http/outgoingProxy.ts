import { setGlobalProxyFromEnv } from 'node:http'
import { isPrivate } from './isPrivate.ts'

/** Requests to these hosts bypass the proxy. */
const direct = new Set(['localhost', '127.0.0.1', '[::1]'])

let proxy: string | undefined
let restore: (() => void) | undefined

/** Routes outgoing requests through a proxy, or directly again. */
export function setOutgoingProxy(address: string | undefined) {
  proxy = address
  restore?.()
  restore = proxy
    ? setGlobalProxyFromEnv({ HTTP_PROXY: proxy, HTTPS_PROXY: proxy, NO_PROXY: [...direct].join() })
    : undefined
}

export const hasOutgoingProxy = () => proxy !== undefined

/**
 * Lets requests to a URL bypass the proxy if it is in a private network: few proxies can reach that, and they would read
 * what is sent by plain HTTP. Returns whether they do.
 */
export async function bypassProxy(address: string): Promise<boolean> {
  const url = URL.parse(address)
  if (!proxy || !url) return false
  const server = `${url.hostname}:${url.port || (url.protocol === 'https:' ? 443 : 80)}`
  if (direct.has(server)) return true
  if (!(await isPrivate(url))) return false
  direct.add(server)
  setOutgoingProxy(proxy)
  return true
}

/** `fetch` for addresses that people type, which may be in a private network. */
export const fetchTyped: typeof fetch = async (target, init) => {
  await bypassProxy(target instanceof Request ? target.url : String(target))
  return fetch(target, init)
}

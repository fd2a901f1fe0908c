import { setGlobalProxyFromEnv } from 'node:http'
import type { ProxyTestResult } from '../../src/contracts/administration/proxyTest.ts'
import type { Database } from '../database/openDatabase.ts'
import { readWorkspaceSettings, type WorkspaceKey, type WorkspaceSettings } from './workspaceSettings.ts'

const proxyKeys = [
  'isUseHttpProxy',
  'httpProxyHost',
  'httpProxyPort',
  'httpProxyUsername',
  'httpProxyPassword',
] as const satisfies WorkspaceKey[]

export const isProxyKey = (key: WorkspaceKey) => proxyKeys.some((known) => known === key)

/** Undefined while the proxy is off, or where the settings name none. */
export function proxyAddress(settings: WorkspaceSettings): string | undefined {
  const { isUseHttpProxy, httpProxyHost, httpProxyPort, httpProxyUsername, httpProxyPassword } = settings
  if (isUseHttpProxy !== true || typeof httpProxyHost !== 'string') return undefined
  // People also paste a whole address.
  const host = httpProxyHost.trim().replace(/^https?:\/\//, '')
  const address = URL.parse(`http://${host}`)
  // Such as a proxy of another protocol. Node.js would refuse an address with more than a host.
  if (!address || address.pathname + address.search + address.hash !== '/') return undefined
  if (httpProxyPort) address.port = String(httpProxyPort)
  address.username = escaped(httpProxyUsername)
  address.password = escaped(httpProxyPassword)
  return address.href
}

/** A "%" in a password would otherwise keep the service from starting. */
const escaped = (value: unknown) => encodeURIComponent(String(value ?? '').toWellFormed())

/** This machine itself is always asked directly. */
const direct = ['localhost', '127.0.0.1', '[::1]']

let restore: (() => void) | undefined

/** Sends what the service asks of other sites through the proxy. */
export async function applyProxy(database: Database) {
  const address = proxyAddress(await readWorkspaceSettings(database, proxyKeys))
  restore?.()
  restore = address
    ? setGlobalProxyFromEnv({ HTTP_PROXY: address, HTTPS_PROXY: address, NO_PROXY: direct.join() })
    : undefined
}

const timeLimit = 10_000

export async function testProxy(url: string): Promise<ProxyTestResult> {
  if (!restore) return { success: false, message: 'The settings name no proxy.' }
  if (direct.includes(URL.parse(url)?.hostname ?? '')) {
    return { success: false, message: 'This address is reached without the proxy.' }
  }
  const start = performance.now()
  try {
    const response = await fetch(url, { signal: AbortSignal.timeout(timeLimit) })
    await response.body?.cancel()
    return {
      success: response.ok,
      message: response.ok ? 'The proxy works.' : 'The proxy answered, but not with the page.',
      responseTime: Math.round(performance.now() - start),
      statusCode: response.status,
    }
  } catch (error) {
    return { success: false, message: 'Error testing proxy', error: reasonOf(error) }
  }
}

/** `fetch` itself says only that it failed. */
function reasonOf(error: unknown): string {
  if (!(error instanceof Error)) return String(error)
  return error.cause instanceof Error ? error.cause.message : error.message
}

import type { ProxyTestResult } from '../../src/contracts/administration/proxyTest.ts'
import type { Database } from '../database/openDatabase.ts'
import { bypassProxy, hasOutgoingProxy, setOutgoingProxy } from '../http/outgoingProxy.ts'
import { readWorkspaceSettings, type WorkspaceKey, type WorkspaceSettings } from './workspaceSettings.ts'

const proxyKeys = [
  'isUseHttpProxy',
  'httpProxyHost',
  'httpProxyPort',
  'httpProxyUsername',
  'httpProxyPassword',
] as const satisfies WorkspaceKey[]

export const isProxyKey = (key: WorkspaceKey) => proxyKeys.some((known) => known === key)

/** Returns undefined if the proxy is off or incomplete. */
function proxyAddress(settings: WorkspaceSettings): string | undefined {
  const { isUseHttpProxy, httpProxyHost, httpProxyPort, httpProxyUsername, httpProxyPassword } = settings
  if (isUseHttpProxy !== true || typeof httpProxyHost !== 'string') return undefined
  // The field may contain a whole URL.
  const host = httpProxyHost.trim().replace(/^https?:\/\//, '')
  const address = URL.parse(`http://${host}`)
  // For example a SOCKS proxy. Node.js rejects URLs with a path.
  if (!address || address.pathname + address.search + address.hash !== '/') return undefined
  if (httpProxyPort) address.port = String(httpProxyPort)
  address.username = escaped(httpProxyUsername)
  address.password = escaped(httpProxyPassword)
  return address.href
}

/** An unescaped "%" would keep the service from starting. */
const escaped = (value: unknown) => encodeURIComponent(String(value ?? '').toWellFormed())

/** Routes outgoing requests through the proxy. */
export const applyProxy = async (database: Database) =>
  setOutgoingProxy(proxyAddress(await readWorkspaceSettings(database, proxyKeys)))

const timeLimit = 10_000

export async function testProxy(url: string): Promise<ProxyTestResult> {
  if (!hasOutgoingProxy()) return { success: false, message: 'The settings name no proxy.' }
  if (await bypassProxy(url)) {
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

/** The message of `fetch` is only "fetch failed", and that of a proxy's refusal only "Request was cancelled". */
function reasonOf(error: unknown): string {
  if (!(error instanceof Error)) return String(error)
  return error.cause instanceof Error ? reasonOf(error.cause) : error.message
}

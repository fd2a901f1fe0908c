import { limitBody } from '../../http/limitBody.ts'
import { mayBeCalled } from '../../http/mayBeCalled.ts'
import type { RunningApp } from '../hostSessions.ts'
import { DataRefusal } from './DataRefusal.ts'

/** Milliseconds, less than Apps wait for an answer. */
const patience = 12_000

const mostRedirects = 5

const covers = (domain: string, host: string) =>
  domain === '*' || domain === host || (domain.startsWith('*.') && host.endsWith(domain.slice(1)))

/** An App reaches the domains that its user has granted, and never this machine or its network. */
async function refuseForbidden({ networkDomains }: RunningApp, address: string) {
  const { protocol, hostname } = new URL(address)
  const isGranted = protocol === 'https:' && networkDomains.some((domain) => covers(domain, hostname))
  if (!isGranted || !(await mayBeCalled(address, { allowsPrivateAddresses: false }))) {
    throw new DataRefusal(403, 'DOMAIN_DENIED')
  }
}

async function readLimited(response: Response, mostBytes: number): Promise<Uint8Array> {
  const tooLarge = () => new DataRefusal(413, 'RESPONSE_TOO_LARGE')
  return new Uint8Array(await limitBody(response, mostBytes, tooLarge).arrayBuffer())
}

/** Reads a file from the web for an App. */
export async function readOutside(app: RunningApp, url: string, mostBytes: number) {
  const signal = AbortSignal.timeout(patience)
  let finalUrl = new URL(url).href
  for (let redirects = 0; redirects <= mostRedirects; redirects++) {
    await refuseForbidden(app, finalUrl)
    const response = await fetch(finalUrl, { redirect: 'manual', signal }).catch(() => undefined)
    if (!response) throw new DataRefusal(502, 'NETWORK_FAILED')
    const location = response.status >= 300 && response.status < 400 && response.headers.get('location')
    if (!location) {
      const [mediaType = '', ...parameters] = (response.headers.get('content-type') ?? '').split(';')
      const content = await readLimited(response, mostBytes).catch((error) => {
        throw error instanceof DataRefusal ? error : new DataRefusal(502, 'NETWORK_FAILED')
      })
      const charset = /charset\s*=\s*"?([\w-]+)/i.exec(parameters.join(';'))?.[1]
      return {
        status: response.status,
        finalUrl,
        redirects,
        mediaType: mediaType.trim().toLowerCase() || 'application/octet-stream',
        charset: charset?.toLowerCase(),
        content,
      }
    }
    await response.body?.cancel()
    if (!URL.canParse(location, finalUrl)) throw new DataRefusal(502, 'NETWORK_FAILED')
    finalUrl = new URL(location, finalUrl).href
  }
  throw new DataRefusal(502, 'TOO_MANY_REDIRECTS')
}

import { translations } from '../texts/translations.ts'
import { compareClocks } from './serviceTime.ts'

export const notReached = () => new Error(translations.t('service-not-reached'))

/** The connection was cut after a request had begun: the service may have done what it asks for. */
export class LostAnswer extends Error {
  readonly sentAt: number

  constructor(sentAt: number) {
    super(translations.t('service-not-reached'))
    this.sentAt = sentAt
  }
}

/** What a proxy answers while the service restarts, with a page or with nothing. */
export const unreached = [502, 503, 504]

/** Sends a request to the service. */
export const serviceFetch = (address: string | URL | Request, init?: RequestInit) =>
  wholeAnswer(() => fetch(address, init), init)

/**
 * Without the whole answer to a request, rejects with a message that people understand: the connection was lost, or a
 * hotel's network or a proxy answered by itself.
 */
export async function wholeAnswer(send: () => Promise<Response>, init?: RequestInit): Promise<Response> {
  const sentAt = Date.now()
  try {
    const response = await send()
    // Others may come from the browser's cache, with their old time.
    if (init?.method === 'POST') compareClocks(response)
    const type = response.headers.get('content-type') ?? ''
    if (/\/json\b/.test(type)) return new Response(await response.arrayBuffer(), response)
    if (!type.includes('text/html') && !unreached.includes(response.status)) return response
  } catch (error) {
    // All others are our own, such as an aborted request.
    if (!(error instanceof TypeError)) throw error
    throw new LostAnswer(sentAt)
  }
  throw notReached()
}

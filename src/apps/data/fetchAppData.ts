import { unreached } from '../../transport/serviceFetch.ts'

/**
 * Like `fetch`, but also rejects with a `TypeError` if the answer breaks off, or comes from a proxy or a sign-in page of the
 * network. Half an answer or a page would count as an empty one, and a proxy's as a refusal of what can be sent again.
 */
export const fetchAppData: typeof fetch = async (address, init) => {
  const response = await fetch(address, init)
  const type = response.headers.get('content-type') ?? ''
  if (/\/json\b/.test(type)) return new Response(await response.arrayBuffer(), response)
  // Files of Apps may be pages themselves.
  const isForeignPage =
    type.includes('text/html') && new Headers(init?.headers).get('accept')?.includes('json')
  if (isForeignPage || unreached.includes(response.status)) throw new TypeError(`HTTP_${response.status}`)
  return response
}

import { unreached } from '../../transport/serviceFetch.ts'

/**
 * Like `fetch`, but also rejects with a `TypeError` if the answer breaks off, or comes from a proxy while the service restarts.
 * Half an answer would count as an empty one, and that of the proxy as a refusal of what can be sent again.
 */
export const fetchAppData: typeof fetch = async (...request) => {
  const response = await fetch(...request)
  const type = response.headers.get('content-type') ?? ''
  if (/\/json\b/.test(type)) return new Response(await response.arrayBuffer(), response)
  if (unreached.includes(response.status)) throw new TypeError(`HTTP_${response.status}`)
  return response
}

export const withCacheControl = (
  { body, status, statusText, headers }: Response,
  value: string,
): Response => {
  const changed = new Headers(headers)
  changed.set('cache-control', value)
  return new Response(body, { status, statusText, headers: changed })
}

/** The same response with another page in it. */
export function htmlResponse(source: Response, html: string, status = source.status): Response {
  const headers = new Headers(source.headers)
  headers.delete('content-length')
  headers.delete('etag')
  const statusText = status === source.status ? source.statusText : undefined
  return new Response(html, { status, statusText, headers })
}

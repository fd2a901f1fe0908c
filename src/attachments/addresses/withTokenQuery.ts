import { apiUrl } from '../../transport/apiOrigin.ts'
import { isLocalFile, withQuery } from './fileAddress.ts'

/** The address of a file, with the session's token where it is the service's own: no other host may learn it. */
export function withTokenQuery(address: string, token?: string | null): string {
  if (isLocalFile(address)) return address
  const url = apiUrl(address)
  return token && url.startsWith(apiUrl('/')) ? withQuery(url, `token=${encodeURIComponent(token)}`) : url
}

import { RootStore } from '../stores/RootStore.ts'
import { UserStore } from '../stores/user/UserStore.ts'
import { apiUrl } from '../transport/apiOrigin.ts'

/** The URL of a file for media elements and the photo viewer, which send no cookies to a service on another origin. */
export const attachmentFileUrl = (path: string) => withTokenQuery(path, RootStore.Get(UserStore).token)

/** Adds the session token to URLs of our own service only: no other host may learn it. */
export function withTokenQuery(address: string, token?: string | null): string {
  if (isLocalFile(address)) return address
  const url = apiUrl(address)
  return token && url.startsWith(apiUrl('/')) ? withQuery(url, `token=${encodeURIComponent(token)}`) : url
}

/** Whether the file is in this page's memory, such as one that is still uploading. */
export const isLocalFile = (address: string) => /^(blob|data):/.test(address)

export const withQuery = (address: string, query: string) =>
  `${address}${address.includes('?') ? '&' : '?'}${query}`

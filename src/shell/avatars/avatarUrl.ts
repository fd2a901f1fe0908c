import { apiUrl, getApiOrigin } from '../../transport/apiOrigin.ts'
import { resolveDefaultAvatarPath } from './defaultAvatars.ts'

const isWholeAddress = (image: string) => /^(?:https?|data|blob):/i.test(image)

/** Where to get a person's picture. */
export function avatarUrl(
  image: string | null | undefined,
  token?: string | null,
  fallback = '/icons/Square89x89Logo.png',
): string {
  if (!image) return fallback
  if (isWholeAddress(image)) return image
  const builtIn = resolveDefaultAvatarPath(image)
  if (builtIn) return builtIn
  const address = new URL(apiUrl(image))
  // Other places have no business with it.
  if (token && address.origin === new URL(getApiOrigin()).origin) address.searchParams.set('token', token)
  return address.href
}

import { apiUrl, getApiOrigin } from '../../transport/apiOrigin.ts'
import { resolveDefaultAvatarPath } from './defaultAvatars.ts'

const isAbsolute = (image: string) => /^(?:https?|data|blob):/i.test(image)

export function avatarUrl(
  image: string | null | undefined,
  token?: string | null,
  fallback = '/icons/Square89x89Logo.png',
): string {
  if (!image) return fallback
  if (isAbsolute(image)) return image
  const builtIn = resolveDefaultAvatarPath(image)
  if (builtIn) return builtIn
  const address = new URL(apiUrl(image))
  // The token must not reach other origins.
  if (token && address.origin === new URL(getApiOrigin()).origin) address.searchParams.set('token', token)
  return address.href
}

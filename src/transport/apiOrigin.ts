import { isDesktopShell } from '../platform/desktopShell.ts'
import { deviceStorage } from '../platform/deviceStorage.ts'
import { withoutTrailingSlash } from '../platform/trailingSlash.ts'

const developmentOrigin = 'http://localhost:3333'

/** The one origin for all of the client's requests. */
export function getApiOrigin(): string {
  const isDesktop = isDesktopShell()
  // Written by the desktop application, with quotes. Any other page could only have it by accident.
  const configured = isDesktop ? deviceStorage.get('quenzoEndpoint')?.replaceAll('"', '') : undefined
  if (configured) return withoutTrailingSlash(configured)
  const builtIn: string | undefined = import.meta.env.VITE_API_ORIGIN
  if (builtIn) return withoutTrailingSlash(builtIn)
  return isDesktop || typeof window === 'undefined' ? developmentOrigin : window.location.origin
}

export const trpcUrl = () => `${getApiOrigin()}/trpc`

/** The URL of a path on the API origin. */
export function apiUrl(path = ''): string {
  const origin = getApiOrigin()
  try {
    return new URL(path, `${origin}/`).href
  } catch (error) {
    console.error('Not an address:', error)
    return origin + path
  }
}

import { isDesktopShell } from '../platform/desktopShell.ts'
import { deviceStorage } from '../platform/deviceStorage.ts'

const developmentOrigin = 'http://localhost:3333'

const withoutTrailingSlashes = (address: string) => address.replace(/\/+$/, '')

/** The one origin that answers all of the client's requests. */
export function getApiOrigin(): string {
  const shell = isDesktopShell()
  // Written by the desktop application, with quotes; any other page could only have it by accident.
  const chosen = shell ? deviceStorage.get('quenzoEndpoint')?.replaceAll('"', '') : undefined
  if (chosen) return withoutTrailingSlashes(chosen)
  const builtIn: string | undefined = import.meta.env.VITE_API_ORIGIN
  if (builtIn) return withoutTrailingSlashes(builtIn)
  return shell || typeof window === 'undefined' ? developmentOrigin : window.location.origin
}

export const trpcUrl = () => `${getApiOrigin()}/trpc`

/** The address of a path on the API origin. */
export function apiUrl(path = ''): string {
  const origin = getApiOrigin()
  try {
    return new URL(path, `${origin}/`).href
  } catch (error) {
    console.error('Not an address:', error)
    return origin + path
  }
}

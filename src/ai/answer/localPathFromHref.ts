/** Returns the local path of a link to a file on this computer, otherwise undefined. */
export function localPathFromHref(href: string, platform: string): string | undefined {
  try {
    const path = decodeURIComponent(href.startsWith('file://') ? new URL(href).pathname : href)
    if (platform !== 'win32') return /^\/(?!\/)/.test(path) ? path : undefined
    return /^\/?([a-z]:[\\/].*)$/i.exec(path)?.[1]?.replaceAll('/', '\\')
  } catch {
    return undefined
  }
}

const firstPages = ['/', '/signin', '/signup']

/** Where a phone's back gesture leads from the first page of the history; nothing where it leaves the app. */
export function nativeBackTarget(path: string, query: string): string | undefined {
  if (firstPages.includes(path)) return undefined
  if (path === '/settings' && new URLSearchParams(query).has('tab')) return path
  return path.slice(0, path.lastIndexOf('/')) || '/'
}

const configured: string | undefined = import.meta.env.VITE_ASSISTANT_HOST

const paths = new Set([
  '/',
  '/notes',
  '/todo',
  '/archived',
  '/trash',
  '/all',
  '/hub',
  '/resources',
  '/apps',
  '/apps/developer',
  '/review',
  '/settings',
  '/analytics',
])

/** Whether a page has the mascot in its corner. The assistant's own page needs none. */
export function isAssistantVisibleOn(path: string, host: string): boolean {
  const assistantHost = configured || window.location.hostname
  if (host.toLowerCase() !== assistantHost.toLowerCase()) return false
  return paths.has(path) || path.startsWith('/apps/') || path.startsWith('/detail/')
}

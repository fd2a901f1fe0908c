import { type ComponentProps, useSyncExternalStore } from 'react'
import { opensNewTab } from '../../platform/opensNewTab.ts'

// The application's router alone would be a tenth of what visitors load, and they only walk between lists and posts.

const listeners = new Set<() => void>()

function subscribe(onChange: () => void) {
  listeners.add(onChange)
  window.addEventListener('popstate', onChange)
  return () => {
    listeners.delete(onChange)
    window.removeEventListener('popstate', onChange)
  }
}

/** The path and query on screen. */
export const useAddress = () =>
  new URL(useSyncExternalStore(subscribe, () => window.location.href.replace(/#.*/, '')))

/** Shows another page of the blog, from its beginning. On the way back, the browser restores the reader's place. */
export function openAddress(path: string, { replace = false } = {}) {
  if (replace) window.history.replaceState(null, '', path)
  else window.history.pushState(null, '', path)
  for (const listener of listeners) listener()
  window.scrollTo({ top: 0, behavior: 'instant' })
}

interface BlogLinkProps extends ComponentProps<'a'> {
  href: string
}

/** A link to a page of a blog. */
export const BlogLink = ({ href, ...link }: BlogLinkProps) => (
  <a
    {...link}
    href={href}
    onClick={(event) => {
      if (opensNewTab(event)) return
      event.preventDefault()
      openAddress(href)
    }}
  />
)

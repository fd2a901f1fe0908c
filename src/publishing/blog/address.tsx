import { type ComponentProps, useSyncExternalStore } from 'react'
import { createListeners } from '../../platform/createListeners.ts'
import { opensNewTab } from '../../platform/opensNewTab.ts'

// Replaces the application's router, which would be a tenth of the code that visitors load.

const { subscribe, notify } = createListeners()
window.addEventListener('popstate', notify)

/** The current URL. */
export const useAddress = () =>
  new URL(useSyncExternalStore(subscribe, () => window.location.href.replace(/#.*/, '')))

/** Navigates and scrolls to the top. On Back, the browser restores the scroll position. */
export function openAddress(path: string, { replace = false } = {}) {
  if (replace) window.history.replaceState(null, '', path)
  else window.history.pushState(null, '', path)
  notify()
  window.scrollTo({ top: 0, behavior: 'instant' })
}

interface BlogLinkProps extends ComponentProps<'a'> {
  href: string
}

/** A link without a page load. */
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

import { type ComponentProps, useSyncExternalStore } from 'react'
import { createListeners } from '../../platform/createListeners.ts'
import { opensNewTab } from '../../platform/opensNewTab.ts'

// Replaces the application's router, which would be a tenth of the code that visitors load.

const { subscribe, notify } = createListeners()
window.addEventListener('popstate', notify)

/** The current URL. */
export const useAddress = () =>
  new URL(useSyncExternalStore(subscribe, () => window.location.href.replace(/#.*/, '')))

interface Destination {
  replace?: boolean
  /** The head of a blog, even if its posts are on screen already. */
  isHead?: boolean
}

/**
 * Navigates and scrolls to the top, or to the posts if it only changes which ones are listed. On Back, the browser restores the
 * scroll position.
 */
export function openAddress(path: string, { replace = false, isHead = false }: Destination = {}) {
  const { pathname, search } = window.location
  const hasNewPosts = !isHead && path.split('?')[0] === pathname
  if (replace || path === pathname + search) window.history.replaceState(null, '', path)
  else window.history.pushState({ hasNewPosts }, '', path)
  notify()
  if (!hasNewPosts) window.scrollTo({ top: 0, behavior: 'instant' })
}

/** Scrolls to a list of posts that has just been opened with `openAddress`, unless the first one is in view. */
export function showNewPosts(list: HTMLElement | null) {
  if (!window.history.state?.hasNewPosts) return
  window.history.replaceState(null, '')
  const { top = 0, bottom = 0 } = list?.firstElementChild?.getBoundingClientRect() ?? {}
  if (top < 0 || bottom > window.innerHeight) list?.scrollIntoView({ behavior: 'instant' })
}

interface BlogLinkProps extends ComponentProps<'a'>, Pick<Destination, 'isHead'> {
  href: string
}

/** A link without a page load. */
export const BlogLink = ({ href, isHead, ...link }: BlogLinkProps) => (
  <a
    {...link}
    href={href}
    onClick={(event) => {
      if (opensNewTab(event)) return
      event.preventDefault()
      openAddress(href, { isHead })
    }}
  />
)

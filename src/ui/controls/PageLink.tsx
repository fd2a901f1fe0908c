import type { ComponentProps } from 'react'
import { useHref } from 'react-router'
import { opensNewTab } from '../../platform/opensNewTab.ts'
import { usePageNavigate } from './back/usePageNavigate.ts'

interface PageLinkProps extends ComponentProps<'a'> {
  to: string
  /** Takes the place of the current page in the history. */
  replace?: boolean
  state?: unknown
}

/**
 * A link to one of the client's own pages. It waits for closing menus, which the router's own link does not; that one also
 * brings 6 KB of code for servers into the first load.
 */
export function PageLink({ to, replace, state, onClick, ...link }: PageLinkProps) {
  const navigate = usePageNavigate()
  return (
    <a
      {...link}
      href={useHref(to)}
      onClick={(event) => {
        onClick?.(event)
        if (event.defaultPrevented || opensNewTab(event)) return
        event.preventDefault()
        void navigate(to, { replace, state })
      }}
    />
  )
}

import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { opensNewTab } from '../../platform/opensNewTab.ts'
import { usePageNavigate } from './back/usePageNavigate.ts'

interface PageLinkProps extends ComponentProps<typeof Link> {
  to: string
}

/** A link to one of the client's own pages. It waits for closing menus, which the router's own link does not. */
export function PageLink({ onClick, ...link }: PageLinkProps) {
  const navigate = usePageNavigate()
  return (
    <Link
      {...link}
      onClick={(event) => {
        onClick?.(event)
        if (event.defaultPrevented || opensNewTab(event)) return
        event.preventDefault()
        void navigate(link.to, { replace: link.replace, state: link.state })
      }}
    />
  )
}

import type { ComponentProps } from 'react'
import { Link, useNavigate } from 'react-router'
import { opensNewTab } from '../../platform/opensNewTab.ts'
import { overlayBackManager, whenOverlaysIdle } from './back/OverlayBackManager.ts'

interface PageLinkProps extends ComponentProps<typeof Link> {
  to: string
}

/**
 * A link to one of the client's own pages. The router's link alone would navigate while a closing menu still has its
 * entry on top of the history, and the step back that removes that entry would then undo the navigation.
 */
export function PageLink({ onClick, ...link }: PageLinkProps) {
  const navigate = useNavigate()
  return (
    <Link
      {...link}
      onClick={async (event) => {
        onClick?.(event)
        if (event.defaultPrevented || opensNewTab(event) || overlayBackManager.isIdle) return
        event.preventDefault()
        await whenOverlaysIdle()
        const { pathname, search } = window.location
        void navigate(link.to, { replace: link.to === pathname + search })
      }}
    />
  )
}

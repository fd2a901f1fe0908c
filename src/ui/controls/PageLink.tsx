import type { ComponentProps, MouseEvent } from 'react'
import { useNavigate } from 'react-router'

interface PageLinkProps extends Omit<ComponentProps<'a'>, 'href'> {
  /** The address of one of the client's own pages. */
  to: string
}

export const isForAnotherTab = ({ button, ctrlKey, metaKey, shiftKey, altKey }: MouseEvent) =>
  button !== 0 || ctrlKey || metaKey || shiftKey || altKey

/**
 * Leads to another page without loading the application anew. The router's own link brings along all that pages need
 * which a server has rendered, before the first note.
 */
export function PageLink({ to, onClick, ...rest }: PageLinkProps) {
  const navigate = useNavigate()
  return (
    <a
      {...rest}
      href={to}
      onClick={(event) => {
        onClick?.(event)
        if (event.defaultPrevented || isForAnotherTab(event)) return
        event.preventDefault()
        const { pathname, search } = window.location
        void navigate(to, { replace: to === pathname + search })
      }}
    />
  )
}

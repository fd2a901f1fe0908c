import { type ReactNode, startTransition, useLayoutEffect, useState } from 'react'
import { UNSAFE_createBrowserHistory as createBrowserHistory, Router } from 'react-router'

/**
 * Does what the router's own `BrowserRouter` does. That one shares a module with forms and links for servers, which would
 * load before the first notes.
 */
export function PageRouter({ children }: { children: ReactNode }) {
  const [history] = useState(() => createBrowserHistory({ v5Compat: true }))
  const [page, setPage] = useState({ location: history.location, action: history.action })
  useLayoutEffect(() => history.listen((next) => startTransition(() => setPage(next))), [history])
  return (
    <Router navigator={history} location={page.location} navigationType={page.action}>
      {children}
    </Router>
  )
}

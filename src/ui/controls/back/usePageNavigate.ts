import { useCallback } from 'react'
import { type NavigateOptions, useNavigate } from 'react-router'
import { overlayBackManager, whenOverlaysIdle } from './OverlayBackManager.ts'
import { stateFor } from './settingsEntry.ts'

/**
 * The router's `useNavigate` for the client's own pages. The router alone would navigate while a closing menu still has
 * its entry on top of the history, and the step back that removes that entry would then undo the navigation.
 */
export function usePageNavigate() {
  const navigate = useNavigate()
  return useCallback(
    async (to: string, options: NavigateOptions = {}) => {
      if (!overlayBackManager.isIdle) await whenOverlaysIdle()
      const { pathname, search } = window.location
      // As with any link, one to the current page adds no entry to the history.
      const { replace = to === pathname + search } = options
      await navigate(to, { ...options, replace, state: stateFor(to, window.location, options.state) })
    },
    [navigate],
  )
}

import { focusManager, MutationCache, onlineManager, QueryClient } from '@tanstack/react-query'

let onSessionEnd = (_error: Error) => {}

/** Sets what happens when a call fails because its session has ended. The stores decide that, and load later. */
export function onEndedSession(handler: (error: Error) => void) {
  onSessionEnd = handler
}

/** The service's refusal of a call without a session. No other message contains the word. */
export const isUnauthorized = (error: unknown) => String(error).includes('Unauthorized')

function detectEndedSession(error: Error) {
  if (isUnauthorized(error)) onSessionEnd(error)
}

let reportFailure = (_error: Error, _text?: string) => {}

/**
 * Sets how users are told that a change failed. The stores know messages, and load later. `text` is the key of a text that
 * replaces the error's own.
 */
export function onFailedMutation(report: (error: Error, text?: string) => void) {
  reportFailure = report
}

declare module '@tanstack/react-query' {
  interface Register {
    mutationMeta: {
      /** The place that uses the mutation reports failures itself, or has a reason not to. */
      isQuiet?: boolean
      /** The key of the text that is shown in place of the error's own. */
      failure?: string
    }
  }
}

export const queryClient = new QueryClient({
  mutationCache: new MutationCache({
    onError(error, _input, _result, { meta }) {
      if (isUnauthorized(error)) onSessionEnd(error)
      else if (!meta?.isQuiet) reportFailure(error, meta?.failure)
    },
  }),
  defaultOptions: {
    queries: {
      staleTime: 30_000,
      refetchOnWindowFocus: false,
      // Fail offline like any other call: a paused query looks as if it were loading, or as if there were nothing.
      networkMode: 'always',
      refetchOnReconnect: true,
      // Offline, waiting between two tries would only put off the message.
      retryDelay: (failures) => (onlineManager.isOnline() ? Math.min(1000 * 2 ** failures, 30_000) : 0),
    },
    // A paused mutation looks saved, and is lost with the page.
    mutations: { networkMode: 'always' },
  },
})

// By itself, the library hears only of tabs that were hidden. A window beside another one would never show its new notes.
focusManager.setEventListener((onFocus) => {
  const listening = new AbortController()
  for (const type of ['focus', 'visibilitychange'])
    window.addEventListener(type, () => onFocus(), { signal: listening.signal })
  return () => listening.abort()
})

// `QueryCache.onError` comes only after seven seconds of retries, which cannot bring a session back.
queryClient.getQueryCache().subscribe((event) => {
  if (event.type === 'updated' && 'error' in event.action) detectEndedSession(event.action.error)
})

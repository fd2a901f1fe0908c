import { MutationCache, QueryClient } from '@tanstack/react-query'
import { isUnauthorized } from './isUnauthorized.ts'

let leave = (_error: Error) => {}

/** The stores decide what an ended session means, and load later than this module. */
export function onEndedSession(handler: (error: Error) => void) {
  leave = handler
}

function noticeEndedSession(error: Error) {
  if (isUnauthorized(error)) leave(error)
}

export const queryClient = new QueryClient({
  mutationCache: new MutationCache({ onError: noticeEndedSession }),
  defaultOptions: { queries: { staleTime: 30_000, refetchOnWindowFocus: false } },
})

// A failed query asks again for seven seconds before it counts as failed. Ended sessions do not come back.
queryClient.getQueryCache().subscribe((event) => {
  if (event.type === 'updated' && 'error' in event.action) noticeEndedSession(event.action.error)
})

/** Marks every cached call of the procedures stale, whatever its input; those on screen load again. */
function invalidateProcedures(...procedures: [router: string, name: string][]) {
  void queryClient.invalidateQueries({
    predicate: ({ queryKey: [path] }) =>
      Array.isArray(path) && procedures.some(([router, name]) => path[0] === router && path[1] === name),
  })
}

export const invalidateNoteQueries = () => invalidateProcedures(['note', 'list'], ['tag', 'tree'])
export const invalidateAttachmentQueries = () => invalidateProcedures(['attachment', 'list'])

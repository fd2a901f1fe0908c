import { MutationCache, QueryClient } from '@tanstack/react-query'
import { isUnauthorized } from './isUnauthorized.ts'

async function noticeEndedSession(error: Error) {
  if (!isUnauthorized(error)) return
  const { leaveEndedSession } = await import('../stores/leaveEndedSession.ts')
  leaveEndedSession(error)
}

export const queryClient = new QueryClient({
  mutationCache: new MutationCache({ onError: noticeEndedSession }),
  defaultOptions: { queries: { staleTime: 30_000, refetchOnWindowFocus: false } },
})

// A failed query asks again for seven seconds before it counts as failed. Ended sessions do not come back.
queryClient.getQueryCache().subscribe((event) => {
  if (event.type === 'updated' && 'error' in event.action) void noticeEndedSession(event.action.error)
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

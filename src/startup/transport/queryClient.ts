import { QueryClient } from '@tanstack/react-query'

export const queryClient = new QueryClient({
  defaultOptions: { queries: { staleTime: 30_000, refetchOnWindowFocus: false } },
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

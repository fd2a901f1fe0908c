import { type MutationKey, useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'
import {
  type PendingPatch,
  type ResourceOptimisticCache,
  resourceCacheFor,
} from './ResourceOptimisticCache.ts'
import type { Patch } from './resourcePatches.ts'

/** What a change shows before the service has responded. */
export interface OptimisticResourceChange<Answer> {
  patch: Patch
  /** What the response shows, if that is not the patch itself. */
  confirm?: (answer: Answer) => Patch
  /** The accepted part of a change that failed midway. */
  keep?: (error: unknown) => Patch | undefined
}

interface ResourceChangeOptions<Input, Answer> {
  mutationKey: MutationKey
  begin: (input: Input, cache: ResourceOptimisticCache) => OptimisticResourceChange<Answer>
  send: (input: Input, cache: ResourceOptimisticCache) => Promise<Answer>
}

type BegunChange<Answer> = OptimisticResourceChange<Answer> & { pending: PendingPatch }

/** An optimistic mutation of files or folders. Requests run one after the other. `announceChange` reports failures. */
export function useResourceChange<Input, Answer>(options: ResourceChangeOptions<Input, Answer>) {
  const { mutationKey, begin, send } = options
  const cache = useResourceCache()
  return useMutation({
    mutationKey,
    meta: { isQuiet: true },
    // A later change may need the folder that an earlier one creates.
    scope: { id: 'resource-management' },
    async onMutate(input: Input): Promise<BegunChange<Answer>> {
      const change = begin(input, cache)
      return { ...change, pending: await cache.begin(change.patch) }
    },
    mutationFn: (input: Input) => send(input, cache),
    onSuccess: (answer, _input, { pending, patch, confirm }) =>
      cache.finish(pending, confirm ? confirm(answer) : patch),
    onError: (error, _input, begun) => begun && cache.finish(begun.pending, begun.keep?.(error)),
  })
}

export function useResourceCache(): ResourceOptimisticCache {
  const { attachment, resourceFolder } = useApi()
  return resourceCacheFor(useQueryClient(), resourceFolder.tree.queryKey(), attachment.list.pathKey())
}

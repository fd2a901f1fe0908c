import type { QueryClient } from '@tanstack/react-query'
import { type OptimisticChange, OptimisticChanges } from './OptimisticChanges.ts'

interface OptimisticOptions<Input, Answer> {
  /** What to show until the service has responded. */
  change: (input: Input) => OptimisticChange
  /** Writes the response to the cache. Without it, the optimistic change stays. */
  onSuccess?: (answer: Answer, input: Input) => void
  onSettled: (input: Input) => void
}

/** Options for an optimistic mutation. A failed one rolls back only its own change. */
export const optimistic = <Input, Answer>(
  client: QueryClient,
  { change, onSuccess, onSettled }: OptimisticOptions<Input, Answer>,
) => ({
  onMutate: (input: Input) => optimisticChanges(client).begin(change(input)),
  onSettled(answer: Answer | undefined, error: unknown, input: Input, begun?: OptimisticChange) {
    const write = answer && onSuccess ? () => onSuccess(answer, input) : begun?.apply
    if (begun) optimisticChanges(client).finish(begun, error ? undefined : write)
    onSettled(input)
  },
})

const changesOf = new WeakMap<QueryClient, OptimisticChanges>()

/** One instance per cache: otherwise a rollback of one mutation would undo the changes of another. */
export function optimisticChanges(client: QueryClient): OptimisticChanges {
  const changes = changesOf.get(client) ?? new OptimisticChanges(client)
  changesOf.set(client, changes)
  return changes
}

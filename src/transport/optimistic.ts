import type { QueryClient } from '@tanstack/react-query'
import { type OptimisticChange, OptimisticChanges } from './OptimisticChanges.ts'

const changesOf = new WeakMap<QueryClient, OptimisticChanges>()

/** All mutations over one cache share them: otherwise one would put back what another has changed. */
export function optimisticChanges(client: QueryClient): OptimisticChanges {
  const changes = changesOf.get(client) ?? new OptimisticChanges(client)
  changesOf.set(client, changes)
  return changes
}

interface OptimisticOptions<Input, Answer> {
  /** What to show while the service has not answered. */
  change: (input: Input) => OptimisticChange
  /** Writes what it has answered to the cache. Without it, the change stays as it was shown. */
  answered?: (answer: Answer, input: Input) => void
  /** Runs after the answer, whatever it was. */
  settled: (input: Input) => void
}

/** The options of a mutation that shows its change at once, and takes back only that when the service refuses. */
export const optimistic = <Input, Answer>(
  client: QueryClient,
  { change, answered, settled }: OptimisticOptions<Input, Answer>,
) => ({
  // Offline it fails like any other call: a change that waits for a connection looks saved and goes with the page.
  networkMode: 'always' as const,
  onMutate: (input: Input) => optimisticChanges(client).begin(change(input)),
  onSettled(answer: Answer | undefined, error: unknown, input: Input, begun?: OptimisticChange) {
    const write = answer && answered ? () => answered(answer, input) : begun?.apply
    if (begun) optimisticChanges(client).finish(begun, error ? undefined : write)
    settled(input)
  },
})

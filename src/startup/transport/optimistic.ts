import type { QueryClient } from '@tanstack/react-query'
import { type OptimisticChange, OptimisticChanges } from './OptimisticChanges.ts'

const changesOf = new WeakMap<QueryClient, OptimisticChanges>()

/** All mutations over one cache share them: otherwise one would put back what another has changed. */
function optimisticChanges(client: QueryClient): OptimisticChanges {
  const changes = changesOf.get(client) ?? new OptimisticChanges(client)
  changesOf.set(client, changes)
  return changes
}

interface OptimisticOptions<Input> {
  /** What to show while the service has not answered. */
  change: (input: Input) => OptimisticChange
  /** Runs after the answer, whatever it was. */
  settled: (input: Input) => void
}

/** The options of a mutation that shows its change at once, and takes back only that when the service refuses. */
export const optimistic = <Input>(client: QueryClient, { change, settled }: OptimisticOptions<Input>) => ({
  // Offline it fails like any other call: a change that waits for a connection looks saved and goes with the page.
  networkMode: 'always' as const,
  onMutate: (input: Input) => optimisticChanges(client).begin(change(input)),
  onSettled(_answer: unknown, error: unknown, input: Input, begun?: OptimisticChange) {
    if (begun) optimisticChanges(client).finish(begun, error ? undefined : begun.apply)
    settled(input)
  },
})

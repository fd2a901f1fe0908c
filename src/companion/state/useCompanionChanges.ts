import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { CompanionPreferences } from '../../contracts/companion/companion.ts'
import { desktopShell } from '../../platform/desktopShell.ts'
import { useApi } from '../../transport/api.tsx'
import { optimistic } from '../../transport/optimistic.ts'

/** The mutations of companions and their settings. Failures show the service's message. */
export function useCompanionChanges() {
  const client = useQueryClient()
  const { state, adopt, setActive, updatePreferences, updateThresholds } = useApi().companion

  async function refresh() {
    await client.invalidateQueries({ queryKey: state.queryKey() })
    desktopShell()?.refreshCompanion?.()
  }
  // Mutations with the same scope run in order, so that the last typed value wins.
  const options = { scope: { id: 'companion' }, onSettled: refresh }
  const adoption = useMutation(adopt.mutationOptions(options))
  const activation = useMutation(setActive.mutationOptions(options))
  const thresholds = useMutation(updateThresholds.mutationOptions(options))
  const preferences = useMutation(
    updatePreferences.mutationOptions({
      ...options,
      ...optimistic(client, {
        change: (changed: Partial<CompanionPreferences>) => ({
          queries: [{ queryKey: state.queryKey() }],
          apply: () =>
            client.setQueryData(
              state.queryKey(),
              (known) => known && { ...known, preferences: { ...known.preferences, ...changed } },
            ),
        }),
        onSettled: () => void refresh(),
      }),
    }),
  )
  return {
    isPending: adoption.isPending || activation.isPending || thresholds.isPending,
    adopt: adoption.mutate,
    setActive: activation.mutate,
    updatePreferences: preferences.mutate,
    updateThresholds: thresholds.mutate,
  }
}

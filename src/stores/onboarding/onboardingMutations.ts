import { type QueryClient, type QueryKey, useMutation, useQueryClient } from '@tanstack/react-query'
import type { OnboardingState } from '../../contracts/onboarding/onboardingState.ts'
import { useApi } from '../../transport/api.tsx'
import { invalidateNotes } from '../../transport/notes/noteListReload.ts'

/** They reach the service one at a time, in the order of the tour. */
const scope = { id: 'onboarding-progress' }

/** Shows the progress before the service has stored it, and takes back only its own change after a failure. */
export const onboardingMutationOptions = (client: QueryClient, queryKey: QueryKey, ends: boolean) => ({
  scope,
  meta: { failure: 'tour-progress-not-saved' },
  async onMutate(input: unknown) {
    await client.cancelQueries({ queryKey })
    const before = client.getQueryData<OnboardingState>(queryKey)
    const step = typeof input === 'object' && input && 'step' in input ? String(input.step) : 'complete'
    const progress = { step, ...(ends && { shouldStart: false, showMascot: true }) }
    const after = client.setQueryData<OnboardingState>(queryKey, before && { ...before, ...progress })
    return { before, after }
  },
  /** The tour has written two notes, which have a tag. People would leave it to an empty page. */
  onSuccess() {
    if (ends) void invalidateNotes(client)
  },
  onError(_error: unknown, _input: unknown, change?: { before?: OnboardingState; after?: OnboardingState }) {
    if (change?.after && client.getQueryData(queryKey) === change.after) {
      client.setQueryData(queryKey, change.before)
    }
  },
})

function useProgressOptions(ends: boolean) {
  const client = useQueryClient()
  return onboardingMutationOptions(client, useApi().onboarding.state.queryKey(), ends)
}

export const usePauseOnboarding = () =>
  useMutation(useApi().onboarding.pause.mutationOptions(useProgressOptions(false)))

/** The user has left the tour. */
export const useDismissOnboarding = () =>
  useMutation(useApi().onboarding.dismiss.mutationOptions(useProgressOptions(true)))

/** The user has reached the end of the tour. */
export const useCompleteOnboarding = () =>
  useMutation(useApi().onboarding.complete.mutationOptions(useProgressOptions(true)))

/** Runs the tour again. */
export function useRestartOnboarding() {
  const client = useQueryClient()
  const { onboarding } = useApi()
  const queryKey = onboarding.state.queryKey()
  return useMutation(
    onboarding.restart.mutationOptions({
      scope,
      onSuccess() {
        client.setQueryData(
          queryKey,
          (state) => state && { ...state, version: 0, step: 'welcome', shouldStart: true, showMascot: false },
        )
        return client.invalidateQueries({ queryKey })
      },
    }),
  )
}

import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { useApi } from '../../transport/api.tsx'

export const useFollowedSites = () => useQuery(useApi().hub.followedSites.queryOptions())

/** Accepts any URL on the site. */
export const useFollowSite = () => useMutation(useApi().hub.follow.mutationOptions(useConfirmation()))

export const useUnfollowSite = () => useMutation(useApi().hub.unfollow.mutationOptions(useConfirmation()))

/** Shows a success toast and refetches the list. */
function useConfirmation() {
  const client = useQueryClient()
  const queryKey = useApi().hub.followedSites.queryKey()
  return {
    onSuccess: () => RootStore.Get(ToastPlugin).success(translations.t('operation-success')),
    onSettled: () => client.invalidateQueries({ queryKey }),
  }
}

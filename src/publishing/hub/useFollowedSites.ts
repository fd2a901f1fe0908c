import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { compareNames } from '../../texts/compareNames.ts'
import { translations } from '../../texts/translations.ts'
import { useApi } from '../../transport/api.tsx'
import { blogPath } from '../blog/blogLinks.ts'

export const useFollowedSites = () => useQuery(useApi().hub.followedSites.queryOptions())

/** Blogs on this site, in the form of other sites. */
export function useFollowedBlogs() {
  const { blog } = useApi()
  const client = useQueryClient()
  const queryKey = blog.following.queryKey()
  const { data, isLoadingError, refetch } = useQuery(blog.following.queryOptions())
  const { mutate: unfollow } = useMutation(
    blog.unfollow.mutationOptions({ onSettled: () => client.invalidateQueries({ queryKey }) }),
  )
  const blogs = data?.map(({ username, title, image }) => {
    const siteUrl = window.location.origin + blogPath(username)
    return { id: username, siteName: title, siteUrl, siteAvatar: image }
  })
  blogs?.sort((a, b) => compareNames(a.siteName, b.siteName))
  return { blogs, isLoadingError, refetch, unfollow: (slug: string) => unfollow({ slug }) }
}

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

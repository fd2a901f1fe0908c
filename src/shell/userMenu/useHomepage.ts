import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import type { BlogSettings } from '../../contracts/publishing/blog.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { useApi } from '../../transport/api.tsx'

type Summary = Pick<BlogSettings, 'username'> & Partial<Pick<BlogSettings, 'enabled'>>

const isUpdate = (event: Event): event is CustomEvent<Summary> => event instanceof CustomEvent

/** The address of the user's own blog, and whether others can read it. Follows what the settings save. */
export function useHomepage() {
  const isReady = useFeedReady(300)
  const settings = useApi().blog.settings
  const client = useQueryClient()
  // Fetched once: later changes arrive as events.
  const { data } = useQuery(
    settings.queryOptions(undefined, { enabled: isReady, retry: false, staleTime: Number.POSITIVE_INFINITY }),
  )

  useEffect(() => {
    // The profile settings send only the user name.
    const follow = (event: Event) =>
      isUpdate(event) &&
      client.setQueryData(settings.queryKey(), (known) => known && { ...known, ...event.detail })
    window.addEventListener('blog-profile-updated', follow)
    return () => window.removeEventListener('blog-profile-updated', follow)
  }, [client, settings])

  const username = data?.username ?? ''
  return { username, isPublic: username !== '' && data?.enabled === true }
}

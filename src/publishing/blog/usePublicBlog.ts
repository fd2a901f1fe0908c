import { useCallback, useEffect, useState } from 'react'
import type { BlogHome, BlogHomeInput, BlogProfile } from '../../contracts/publishing/blog.ts'
import { useApiClient } from '../../transport/api.tsx'
import { loadedBlogHome, loadPublicBlogHome } from '../../transport/publicBlog.ts'

/** A page of a public blog. For another page, mount again. */
export function usePublicBlog(input: BlogHomeInput) {
  const client = useApiClient()
  const [home, setHome] = useState<BlogHome | undefined>(() => loadedBlogHome(input))
  const [hasFailed, setFailed] = useState(false)

  const reload = useCallback(
    async (force: boolean) => {
      setFailed(false)
      try {
        setHome(await loadPublicBlogHome(client, input, { force }))
      } catch {
        setFailed(true)
      }
    },
    [client, input],
  )
  useEffect(() => void reload(false), [reload])

  const changeProfile = (change: Partial<BlogProfile>) =>
    setHome((home) => (home?.profile ? { ...home, profile: { ...home.profile, ...change } } : home))

  return { home, hasFailed, reload, changeProfile }
}

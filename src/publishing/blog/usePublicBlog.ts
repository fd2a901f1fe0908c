import { useQuery, useQueryClient } from '@tanstack/react-query'
import type { BlogHomeInput, BlogProfile } from '../../contracts/publishing/blog.ts'
import { useApiClient } from '../../transport/api.tsx'
import { publicBlogQuery } from '../../transport/publicBlog.ts'

export function usePublicBlog(input: BlogHomeInput) {
  const client = useQueryClient()
  const query = publicBlogQuery(useApiClient(), input)
  const { data: home, isError: hasFailed, refetch } = useQuery(query)
  const changeProfile = (change: Partial<BlogProfile>) =>
    client.setQueryData(query.queryKey, (home) =>
      home?.profile ? { ...home, profile: { ...home.profile, ...change } } : home,
    )
  return { home, hasFailed, refetch, changeProfile }
}

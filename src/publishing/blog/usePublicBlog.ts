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
  /** Not left to the refetch alone: if it fails, the post would still be there. */
  const dropPost = (token: string) => {
    client.setQueryData(
      query.queryKey,
      (home) => home && { ...home, posts: home.posts.filter((post) => post.token !== token) },
    )
    return refetch()
  }
  return { home, hasFailed, refetch, changeProfile, dropPost }
}

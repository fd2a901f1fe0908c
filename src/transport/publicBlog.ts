import { queryOptions } from '@tanstack/react-query'
import type { BlogHome, BlogHomeInput } from '../contracts/publishing/blog.ts'
import type { ApiClient } from './api.tsx'
import { queryClient } from './queryClient.ts'

declare global {
  interface Window {
    /** The request of the inline script `blogPreload`. */
    __quenzoPublicBlogHomePreload?: { key: string; promise: Promise<BlogHome | undefined> }
  }
}

const queryKey = ['publicBlog']

/** A page of a public blog, with its posts. */
export const publicBlogQuery = (client: ApiClient, input: BlogHomeInput) =>
  queryOptions({
    queryKey: [...queryKey, input],
    queryFn: async () => (await takePreload(input)) ?? client.blog.home.query(input),
    // Readers see at once that the page can't be loaded, and can try again.
    retry: false,
  })

function takePreload(input: BlogHomeInput): Promise<BlogHome | undefined> | undefined {
  const preload = window.__quenzoPublicBlogHomePreload
  if (preload?.key !== JSON.stringify(input)) return undefined
  delete window.__quenzoPublicBlogHomePreload
  return preload.promise
}

/** For code outside React. The result is cached for half a minute; `force` loads it again. */
export const loadPublicBlogHome = (client: ApiClient, input: BlogHomeInput, { force = false } = {}) =>
  queryClient.fetchQuery({ ...publicBlogQuery(client, input), staleTime: force ? 0 : 30_000 })

/** For changes that other pages of the blog show too. Removed, not only invalidated: those would show old data first. */
export function forgetBlogHomes() {
  queryClient.removeQueries({ queryKey, type: 'inactive' })
  void queryClient.invalidateQueries({ queryKey })
}

import type { BlogHome, BlogHomeInput } from '../contracts/blog.ts'
import type { ApiClient } from '../transport/api.tsx'

declare global {
  interface Window {
    /** The request of the inline script `blogPreload`. */
    __quenzoPublicBlogHomePreload?: { key: string; promise: Promise<BlogHome | undefined> }
  }
}

const maxAge = 30_000

const cache = new Map<string, { createdAt: number; promise: Promise<BlogHome> }>()

/** Fetches the first page of a public blog. Cached for half a minute, unless `force` is set. */
export function loadPublicBlogHome(
  client: ApiClient,
  input: BlogHomeInput,
  { force = false } = {},
): Promise<BlogHome> {
  const key = JSON.stringify(input)
  const query = () => client.blog.home.query(input)
  const addToCache = (promise: Promise<BlogHome>) => {
    cache.set(key, { createdAt: Date.now(), promise })
    return promise
  }
  if (!force) {
    const cached = cache.get(key)
    if (cached && Date.now() - cached.createdAt < maxAge) return cached.promise
    const preloaded = consumePreload(key)
    if (preloaded) return addToCache(preloaded.then((home) => home ?? query()))
  }
  const promise = addToCache(query())
  promise.catch(() => {
    if (cache.get(key)?.promise === promise) cache.delete(key)
  })
  return promise
}

function consumePreload(key: string): Promise<BlogHome | undefined> | undefined {
  const preload = window.__quenzoPublicBlogHomePreload
  if (preload?.key !== key) return undefined
  delete window.__quenzoPublicBlogHomePreload
  return preload.promise
}

import type { BlogHome, BlogHomeInput } from '../contracts/publishing/blog.ts'
import type { ApiClient } from './api.tsx'

declare global {
  interface Window {
    /** The request of the inline script `blogPreload`. */
    __quenzoPublicBlogHomePreload?: { key: string; promise: Promise<BlogHome | undefined> }
  }
}

const maxAge = 30_000

interface CachedHome {
  createdAt: number
  promise: Promise<BlogHome>
  /** Set when the service has answered. */
  home?: BlogHome
}

const cache = new Map<string, CachedHome>()

const readCache = (key: string) => {
  const cached = cache.get(key)
  return cached && Date.now() - cached.createdAt < maxAge ? cached : undefined
}

/** What `loadPublicBlogHome` has loaded already: the way back to a list shows it at once, where it was left. */
export const loadedBlogHome = (input: BlogHomeInput) => readCache(JSON.stringify(input))?.home

/** After a change that other pages of the blog would show too. */
export const forgetBlogHomes = () => cache.clear()

/** Fetches the first page of a public blog. Cached for half a minute, unless `force` is set. */
export function loadPublicBlogHome(
  client: ApiClient,
  input: BlogHomeInput,
  { force = false } = {},
): Promise<BlogHome> {
  const key = JSON.stringify(input)
  const query = () => client.blog.home.query(input)
  const addToCache = (promise: Promise<BlogHome>) => {
    const entry: CachedHome = { createdAt: Date.now(), promise }
    cache.set(key, entry)
    promise.then(
      (home) => {
        entry.home = home
      },
      () => cache.get(key) === entry && cache.delete(key),
    )
    return promise
  }
  if (!force) {
    const cached = readCache(key)
    if (cached) return cached.promise
    const preloaded = consumePreload(key)
    if (preloaded) return addToCache(preloaded.then((home) => home ?? query()))
  }
  return addToCache(query())
}

function consumePreload(key: string): Promise<BlogHome | undefined> | undefined {
  const preload = window.__quenzoPublicBlogHomePreload
  if (preload?.key !== key) return undefined
  delete window.__quenzoPublicBlogHomePreload
  return preload.promise
}

import type { BlogHome, BlogHomeInput } from '../contracts/blog.ts'
import type { ApiClient } from '../transport/api.tsx'

declare global {
  interface Window {
    /** Asked for by the page itself, before any code has loaded. */
    __quenzoPublicBlogHomePreload?: { key: string; promise: Promise<BlogHome | undefined> }
  }
}

const freshFor = 30_000

const known = new Map<string, { createdAt: number; promise: Promise<BlogHome> }>()

function takePagePreload(key: string): Promise<BlogHome | undefined> | undefined {
  const preload = window.__quenzoPublicBlogHomePreload
  if (preload?.key !== key) return undefined
  delete window.__quenzoPublicBlogHomePreload
  return preload.promise
}

/** The first page of a public blog, at most one request for the same page within half a minute. */
export function loadPublicBlogHome(
  client: ApiClient,
  input: BlogHomeInput,
  { force = false } = {},
): Promise<BlogHome> {
  const key = JSON.stringify(input)
  const query = () => client.blog.home.query(input)
  const keep = (promise: Promise<BlogHome>) => {
    known.set(key, { createdAt: Date.now(), promise })
    return promise
  }
  if (!force) {
    const last = known.get(key)
    if (last && Date.now() - last.createdAt < freshFor) return last.promise
    const preloaded = takePagePreload(key)
    if (preloaded) return keep(preloaded.then((home) => home ?? query()))
  }
  const promise = keep(query())
  promise.catch(() => {
    if (known.get(key)?.promise === promise) known.delete(key)
  })
  return promise
}

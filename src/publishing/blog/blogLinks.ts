export const blogPath = (slug: string) => `/@${slug}`

export const postPath = (slug: string, token: string) => `${blogPath(slug)}/n/${token}`

type Filter = 'kind' | 'page' | 'q' | 'tag' | 'year'

/**
 * The address of the blog with some filters changed. Any change of a filter but `page` leads to the first page. Empty
 * values and "all" take a filter away.
 */
export function filterPath(
  slug: string,
  search: string,
  changes: Partial<Record<Filter, string | number | undefined>>,
): string {
  const query = new URLSearchParams(search)
  for (const [name, value] of Object.entries({ page: undefined, ...changes })) {
    if (value === undefined || value === '' || value === 'all') query.delete(name)
    else query.set(name, String(value))
  }
  const text = query.toString()
  return blogPath(slug) + (text && `?${text}`)
}

/** Where a visitor signs in, to come back to this page. */
export const signInPath = (page: string) => `/signin?redirect=${encodeURIComponent(page)}`

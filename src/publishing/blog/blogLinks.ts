export const blogPath = (slug: string) => `/@${slug}`

export const postPath = (slug: string, token: string) => `${blogPath(slug)}/n/${token}`

type Filter = 'kind' | 'page' | 'q' | 'tag' | 'year'

/** The blog's URL with changed filters. Empty values and the kind "all" remove a filter; any change but `page` resets the page. */
export function filterPath(
  slug: string,
  search: string,
  changes: Partial<Record<Filter, string | number | undefined>>,
): string {
  const query = new URLSearchParams(search)
  for (const [name, value] of Object.entries({ page: undefined, ...changes })) {
    if (value === undefined || value === '' || (name === 'kind' && value === 'all')) query.delete(name)
    else query.set(name, String(value))
  }
  const text = query.toString()
  return blogPath(slug) + (text && `?${text}`)
}

/** Removes the parameters of the filter from a query string. */
export function stripFilterParams(search: string): string {
  const query = new URLSearchParams(search)
  for (const name of ['searchText', 'tagId', 'withoutTag', 'withFile', 'withLink', 'hasTodo'])
    query.delete(name)
  return query.size > 0 ? `?${query}` : ''
}

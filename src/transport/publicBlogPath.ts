import type { BlogHomeInput } from '../contracts/publishing/blog.ts'

/**
 * Returns the query for a public blog's path, or undefined for other paths. Its JSON is the cache key, so members have a
 * fixed order and are omitted when empty.
 */
export function parsePublicBlogPath(path: string, query = ''): BlogHomeInput | undefined {
  const [, segment] = /^\/(?:@|blog\/)([^/]+)\/*$/.exec(path) ?? []
  const slug = segment && parseSlug(segment)
  if (!slug) return undefined
  const parameters = new URLSearchParams(query)
  const kind = parameters.get('kind')
  const text = parameters.get('q')?.trim().slice(0, 120)
  const tag = parameters.get('tag')?.trim().slice(0, 512)
  const year = parseInteger(parameters.get('year'), 1970, 3000)
  // At New Year: in summer, it may be another.
  const timezoneOffset = new Date(new Date().getFullYear(), 0).getTimezoneOffset()
  return {
    slug,
    page: parseInteger(parameters.get('page'), 1, 10_000) ?? 1,
    kind: kind === 'articles' || kind === 'notes' ? kind : 'all',
    ...(text ? { query: text } : {}),
    ...(tag ? { tag } : {}),
    ...(year ? { year } : {}),
    ...(timezoneOffset ? { timezoneOffset } : {}),
  }
}

function parseSlug(segment: string): string | undefined {
  try {
    return decodeURIComponent(segment).replace(/^@/, '').toLowerCase()
  } catch {
    return undefined
  }
}

function parseInteger(text: string | null, min: number, max: number): number | undefined {
  const number = text === null ? Number.NaN : Number(text)
  return Number.isInteger(number) && number >= min && number <= max ? number : undefined
}

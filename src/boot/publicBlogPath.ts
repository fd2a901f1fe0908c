import type { BlogHomeInput } from '../contracts/blog.ts'

function numberWithin(text: string | null, least: number, most: number): number | undefined {
  const number = text === null ? Number.NaN : Number(text)
  return Number.isInteger(number) && number >= least && number <= most ? number : undefined
}

function slugOf(segment: string): string | undefined {
  try {
    return decodeURIComponent(segment).replace(/^@/, '').toLowerCase()
  } catch {
    return undefined
  }
}

/**
 * What to ask for on a blog's address, or nothing elsewhere. The members stand in a fixed order and absent ones
 * are left out: the JSON text of the input is the key under which its answer is found again.
 */
export function parsePublicBlogPath(path: string, query = ''): BlogHomeInput | undefined {
  const [, segment] = /^\/(?:@|blog\/)([^/]+)\/*$/.exec(path) ?? []
  const slug = segment && slugOf(segment)
  if (!slug) return undefined
  const asked = new URLSearchParams(query)
  const kind = asked.get('kind')
  const text = asked.get('q')?.trim()
  const tag = asked.get('tag')?.trim()
  const year = numberWithin(asked.get('year'), 1970, 3000)
  return {
    slug,
    page: numberWithin(asked.get('page'), 1, 10_000) ?? 1,
    kind: kind === 'articles' || kind === 'notes' ? kind : 'all',
    ...(text ? { query: text } : {}),
    ...(tag ? { tag } : {}),
    ...(year ? { year } : {}),
  }
}

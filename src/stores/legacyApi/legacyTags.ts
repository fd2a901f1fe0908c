import type { TagRow } from '../../contracts/tags/tag.ts'
import { apiClient } from '../../transport/apiClient.ts'

/** A tag in the older flat list, where `parent` is a position in the list. */
export interface LegacyTag {
  /** Position in the list, from 1. */
  id: number
  /** The service's id. Null for parents that only exist as part of a path. */
  tagId: string | null
  name: string
  /** The parent's `id`, or 0 for root tags. */
  parent: number
  icon: string
  sortOrder: number
  metadata: { icon: string | null; path: string }
}

function prefixesOf(path: string): string[] {
  const segments = path.split('/')
  return segments.map((_, index) => segments.slice(0, index + 1).join('/'))
}

export function toLegacyTagRows(rows: Omit<TagRow, 'name'>[]): LegacyTag[] {
  const byPath = new Map(rows.map((row) => [row.path, row]))
  const paths = [...new Set(rows.flatMap(({ path }) => prefixesOf(path)))]
  const positions = new Map(paths.map((path, index) => [path, index + 1]))
  return paths.map((path, index) => {
    const row = byPath.get(path)
    const parentEnd = Math.max(path.lastIndexOf('/'), 0)
    return {
      id: index + 1,
      tagId: row?.id ?? null,
      name: path.slice(path.lastIndexOf('/') + 1),
      parent: positions.get(path.slice(0, parentEnd)) ?? 0,
      icon: row?.icon ?? '',
      sortOrder: row?.sortOrder ?? 0,
      metadata: { icon: row?.icon ?? null, path },
    }
  })
}

export const fetchTagRows = async () => toLegacyTagRows(await apiClient.tag.tree.query())

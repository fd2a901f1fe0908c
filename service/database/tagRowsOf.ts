import { tagPathsOf } from '../../src/contracts/tags/hashtags/noteHashtags.ts'

/** A text of nothing but tags would hold up everybody while they are written. */
const mostTags = 50_000

/** Letters of all tags that a note's own ones lie in. More would hold up everybody while they are written. */
const mostLetters = 5_000_000

/** "a/b/c" lies in "a/b" and "a". */
function parentsOf(path: string): string[] {
  const names = path.split('/')
  return names.slice(1).map((_, index) => names.slice(0, index + 1).join('/'))
}

/** The tags in a note's text with their positions, and those that they lie in. */
export function tagRowsOf(content: string): { path: string; position: number | null }[] {
  // SQLite replaces lone surrogates, so such a path would no longer match the text.
  const named = tagPathsOf(content.toWellFormed()).slice(0, mostTags)
  const found = new Set(named)
  let room = mostLetters
  for (const path of named) {
    if (room < 0) break
    for (const parent of parentsOf(path)) {
      if (!found.has(parent)) room -= parent.length
      found.add(parent)
    }
  }
  return Array.from(found, (path, index) => ({ path, position: index < named.length ? index : null }))
}

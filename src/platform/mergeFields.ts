import { isSame, mergeList } from './mergeList.ts'

/**
 * Three-way merge for a form: applies only the fields that were edited since it was filled. Another window may have changed
 * the others since, and saving them all would undo that. A list that both have changed gets the changes of both.
 */
export function mergeFields<Fields extends object>(
  filled: Partial<Fields>,
  edited: Partial<Fields>,
  stored: Fields,
): Fields {
  const before = new Map<string, unknown>(Object.entries(filled))
  const elsewhere = new Map<string, unknown>(Object.entries(stored))
  const edits = Object.entries(edited)
    .filter(([field, value]) => !isSame(value, before.get(field)))
    .map(([field, value]) => [field, mergeValue(before.get(field), value, elsewhere.get(field))])
  return { ...stored, ...Object.fromEntries(edits) }
}

function mergeValue(filled: unknown, edited: unknown, stored: unknown): unknown {
  // Without a change elsewhere, the order is the one that people have chosen here.
  if (isSame(filled, stored)) return edited
  const areLists = Array.isArray(filled) && Array.isArray(edited) && Array.isArray(stored)
  return areLists ? mergeList(filled, edited, stored) : edited
}

import { isSame } from './mergeList.ts'

/**
 * Three-way merge for a form: applies only the fields that were edited since it was filled. Another window may have changed
 * the others since, and saving them all would undo that.
 */
export function mergeFields<Fields extends object>(filled: Fields, edited: Fields, stored: Fields): Fields {
  const before = new Map<string, unknown>(Object.entries(filled))
  const edits = Object.entries(edited).filter(([field, value]) => !isSame(value, before.get(field)))
  return { ...stored, ...Object.fromEntries(edits) }
}

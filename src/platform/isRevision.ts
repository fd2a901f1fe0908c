import { unchangedEnds } from './unchangedEnds.ts'

/** Whether at least half of a text still stands. Other words in its place are another text. */
export function isRevision(before: string, now: string): boolean {
  const { start, end } = unchangedEnds(before, now)
  return (start + end) * 2 >= before.length
}

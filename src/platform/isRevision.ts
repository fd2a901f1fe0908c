import { unchangedEnds } from './unchangedEnds.ts'

/** Whether at least this share of a text still stands. Other words in its place are another text. */
export function isRevision(before: string, now: string, share = 1 / 2): boolean {
  const { start, end } = unchangedEnds(before, now)
  return start + end >= before.length * share
}

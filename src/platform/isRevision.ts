/** Whether at least half of a text still stands. Other words in its place are another text. */
export function isRevision(before: string, now: string): boolean {
  const length = Math.min(before.length, now.length)
  let start = 0
  while (start < length && before[start] === now[start]) start += 1
  let end = 0
  while (end < length - start && before.at(-1 - end) === now.at(-1 - end)) end += 1
  return (start + end) * 2 >= before.length
}

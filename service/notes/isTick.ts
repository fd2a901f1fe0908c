const box = /^\[[ x]\]$/i

/** Whether a change of a note only ticks one task, or unticks it. */
export function isTick(before: string, after: string): boolean {
  if (before.length !== after.length) return false
  let at = 0
  while (before[at] === after[at] && at < before.length) at++
  const isBox = [before, after].every((text) => box.test(text.slice(at - 1, at + 2)))
  return isBox && before.slice(at + 1) === after.slice(at + 1)
}

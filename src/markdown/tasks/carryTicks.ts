import { box, lineEnd } from './setTasks.ts'

/** The lines of a text, without what stands between them. */
const linesOf = (text: string) => text.split(lineEnd).filter((_, index) => index % 2 === 0)

const sharedLength = (a: readonly string[], b: readonly string[], most: number) => {
  let length = 0
  while (length < most && a.at(length) === b.at(length)) length += 1
  return length
}

/** Tasks are the same whether they are done or not. */
const withoutTicks = (lines: readonly string[]) => lines.map((line) => line.replace(box, '[ ]'))

/** Finds the lines of a text in a later form of it. */
function lineFinder(before: readonly string[], now: readonly string[]) {
  const old = withoutTicks(before)
  const current = withoutTicks(now)
  const shorter = Math.min(old.length, current.length)
  const head = sharedLength(old, current, shorter)
  const tail = sharedLength(old.toReversed(), current.toReversed(), shorter - head)
  return (index: number): number | undefined => {
    if (index < head) return index
    if (index >= old.length - tail) return index + current.length - old.length
    const placesIn = (lines: readonly string[]) =>
      lines.flatMap((line, at) => (line === old[index] ? [at] : []))
    const [place, ...others] = placesIn(current)
    return others.length === 0 && placesIn(old).length === 1 ? place : undefined
  }
}

/**
 * Ticks in the newest text what somebody has ticked in an older copy of it. A task that was rewritten meanwhile stays
 * as it is: nobody has seen it yet.
 */
export function carryTicks(before: string, ticked: string, now: string): string {
  if (now === before) return ticked
  const old = linesOf(before)
  const parts = now.split(lineEnd)
  const find = lineFinder(old, linesOf(now))
  for (const [index, line] of linesOf(ticked).entries()) {
    const place = line === old[index] ? undefined : find(index)
    if (place !== undefined) parts[place * 2] = line
  }
  return parts.join('')
}

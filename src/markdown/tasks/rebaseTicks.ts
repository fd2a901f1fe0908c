import { checkbox, lineBreak } from './setTasks.ts'

/**
 * Applies the ticks that a user made in an outdated copy of a note to its current text. A task that has been edited
 * since is left alone, because the user has not seen its new text.
 */
export function rebaseTicks(before: string, ticked: string, now: string): string {
  if (now === before) return ticked
  const oldLines = linesOf(before)
  const parts = now.split(lineBreak)
  const findLine = matchLines(oldLines, linesOf(now))
  for (const [index, line] of linesOf(ticked).entries()) {
    const newIndex = line === oldLines[index] ? undefined : findLine(index)
    if (newIndex !== undefined) parts[newIndex * 2] = line
  }
  return parts.join('')
}

/** Lines and line breaks alternate in the result of `split`. */
const linesOf = (text: string) => text.split(lineBreak).filter((_, index) => index % 2 === 0)

const withoutTicks = (lines: readonly string[]) => lines.map((line) => line.replace(checkbox, '[ ]'))

/**
 * Returns a function that maps line numbers of the old text to the new one: by the unchanged lines at the start and the
 * end, and otherwise by text if it is unique in both.
 */
function matchLines(before: readonly string[], now: readonly string[]) {
  const oldLines = withoutTicks(before)
  const newLines = withoutTicks(now)
  const shorter = Math.min(oldLines.length, newLines.length)
  const head = commonPrefix(oldLines, newLines)
  const tail = commonPrefix(oldLines.toReversed(), newLines.toReversed(), shorter - head)
  return (index: number): number | undefined => {
    if (index < head) return index
    if (index >= oldLines.length - tail) return index + newLines.length - oldLines.length
    const matchesIn = (lines: readonly string[]) =>
      lines.flatMap((line, match) => (line === oldLines[index] ? [match] : []))
    const [match, ...others] = matchesIn(newLines)
    return others.length === 0 && matchesIn(oldLines).length === 1 ? match : undefined
  }
}

/** How many lines two texts have in common at the start. */
const commonPrefix = (a: readonly string[], b: readonly string[], max = Math.min(a.length, b.length)) => {
  let length = 0
  while (length < max && a.at(length) === b.at(length)) length += 1
  return length
}

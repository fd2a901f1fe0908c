import { commonPrefix, rebaseTicks } from '../../markdown/tasks/rebaseTicks.ts'
import { checkbox } from '../../markdown/tasks/setTasks.ts'
import { hasLines } from '../../platform/hasLines.ts'
import { type DraftText, savedForm } from './draftState.ts'

/**
 * The draft with what its note has got since, if that is only ticks, and lines in one place: two people write one shopping
 * list. It stays as it is if something of that has no place in it, if more has changed, or if it has open suggestions, whose
 * document lacks all this.
 */
export function withLaterLines(draft: DraftText, note: string): DraftText {
  const { content, suggested, base } = draft
  if (suggested || base === undefined || base === note || !findAdded(base, note)) return draft
  const [before, now] = [savedForm(base), savedForm(note)]
  const added = findAdded(before, now)
  if (!added) return draft
  const { start, end } = added
  // After a lost response, the note has the lines of the draft itself.
  if (end > start && hasLines(withoutTicks(now), withoutTicks(content))) return draft

  const oldLines = before.split('\n')
  const newLines = now.split('\n')
  const addedLines = newLines.splice(start, end - start)
  const ticked = rebaseTicks(before, newLines.join('\n'), content)
  // A task that reads otherwise in the draft would lose its tick.
  const hasTicks = newLines.every((line, index) => line === oldLines[index] || hasLines(ticked, line))
  const place = findPlace(start, before, ticked)
  if (!hasTicks || place === undefined) return draft
  return {
    content: ticked
      .split('\n')
      .toSpliced(place, 0, ...addedLines)
      .join('\n'),
    base: note,
  }
}

const withoutTicks = (markdown: string) => markdown.replace(new RegExp(checkbox, 'gi'), '[ ]')

const linesOf = (text: string) => withoutTicks(text).split('\n')

/** Which lines a text has got, if they stand together and nothing else has changed but ticks. */
function findAdded(before: string, now: string) {
  const [oldLines, newLines] = [linesOf(before), linesOf(now)]
  const start = commonPrefix(oldLines, newLines)
  const end = start + newLines.length - oldLines.length
  const isRestSame = oldLines.slice(start).join('\n') === newLines.slice(end).join('\n')
  return end >= start && isRestSame ? { start, end } : undefined
}

/** Where a line of an older text begins in a newer one, unless the text has changed both above and below it. */
function findPlace(line: number, before: string, now: string): number | undefined {
  const [oldLines, newLines] = [linesOf(before), linesOf(now)]
  if (line <= commonPrefix(oldLines, newLines)) return line
  const below = oldLines.length - line
  return below <= commonPrefix(oldLines.toReversed(), newLines.toReversed())
    ? newLines.length - below
    : undefined
}

import type { EditorBlock, EditorDocument } from '../../editor/document/document.ts'
import { parseNote } from '../../editor/markdown/parseNote.ts'
import { serializeMarkdown } from '../../editor/markdown/serialize/serializeMarkdown.ts'
import { commonPrefix, rebaseTicks } from '../../markdown/tasks/rebaseTicks.ts'
import { hasLines } from '../../platform/hasLines.ts'
import { hasVisibleText } from '../hasVisibleText.ts'
import { type DraftText, savedForm, withoutNewIds } from './draftState.ts'

/**
 * The draft with what its note has got since, if that is only ticks, and blocks in one place: two people write one shopping
 * list. It stays as it is if something of that has no place in it, if more has changed, or if it has open suggestions, whose
 * document lacks all this.
 */
export function withLaterLines(draft: DraftText, note: string): DraftText {
  const { content, suggested, base } = draft
  if (suggested || base === undefined || base === note || !hasVisibleText(content)) return draft
  const unchanged = savedForm(base)
  if (withoutNewIds(content) === unchanged) return { content: note, base: note }
  // Blocks, since a line in another place can become part of a paragraph, a table or another item.
  const [before, now] = [parseNote(unchanged), parseNote(savedForm(note))]
  const [start, below] = common(keysOf(before), keysOf(now))
  const end = now.length - (before.length - start)
  if (end < start || below < before.length - start) return draft

  const ticked = addTicks(
    serializeMarkdown(before),
    serializeMarkdown(now.toSpliced(start, end - start)),
    content,
  )
  if (ticked === undefined) return draft
  if (start === end) return { content: ticked, base: note }
  const blocks = addBlocks(now, { start, end }, parseNote(ticked), new Set(keysOf(before)))
  return blocks ? { content: serializeMarkdown(blocks), base: note } : draft
}

function addTicks(before: string, now: string, draft: string): string | undefined {
  const ticked = rebaseTicks(before, now, draft)
  const oldLines = before.split('\n')
  const newLines = now.split('\n').filter((line, index) => line !== oldLines[index])
  // A task that reads otherwise in the draft would lose its tick.
  return newLines.every((line) => hasLines(ticked, line)) ? ticked : undefined
}

/** Adds blocks of the note where the draft has the same text above them, or else below them. */
function addBlocks(
  note: EditorDocument,
  { start, end }: { start: number; end: number },
  draft: EditorDocument,
  known: Set<string>,
): EditorDocument | undefined {
  const [keys, draftKeys] = [keysOf(note), keysOf(draft)]
  const [above, below] = common(keys, draftKeys)
  const rest = note.length - end
  // They replace those that the draft has too: both have written the same, or the response to the draft was lost.
  const places: [from: number, to: number][] = []
  if (above >= start) places.push([start, Math.min(above, end)])
  if (below >= rest) places.push([draft.length - Math.min(below, note.length - start), draft.length - rest])

  const added = note.slice(start, end)
  const place = places.find(([from, to]) => {
    const others = new Set(draftKeys.toSpliced(from, to - from))
    const isTwice = keys.slice(start, end).some((key) => others.has(key) && !known.has(key))
    // What is indented belongs to the block above it.
    const hasParents =
      indentation(draft[from - 1], added[0]) <= indentation(note[start - 1], added[0]) &&
      indentation(added.at(-1), draft[to]) <= indentation(added.at(-1), note[end])
    return hasParents && !isTwice
  })
  return place && draft.toSpliced(place[0], place[1] - place[0], ...added)
}

/** How much further a block is indented than the one above it. */
const indentation = (above: EditorBlock | undefined, block: EditorBlock | undefined) =>
  Math.max(0, indentOf(block) - indentOf(above))

const indentOf = (block: EditorBlock | undefined) => (typeof block?.indent === 'number' ? block.indent : 0)

/** What blocks say, without ids and ticks. */
const keysOf = (blocks: EditorDocument) =>
  blocks.map((block) =>
    JSON.stringify(block, (name, value) => (name === 'id' || name === 'checked' ? undefined : value)),
  )

/** How many strings two lists have in common at the start, and at the end. */
const common = (a: string[], b: string[]): [start: number, end: number] => [
  commonPrefix(a, b),
  commonPrefix(a.toReversed(), b.toReversed()),
]

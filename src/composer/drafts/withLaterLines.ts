import { parseNote } from '../../editor/markdown/parseNote.ts'
import { serializeMarkdown } from '../../editor/markdown/serialize/serializeMarkdown.ts'
import { hasVisibleText } from '../hasVisibleText.ts'
import { type DraftText, savedForm } from './draftState.ts'
import { joinBlocks } from './joinBlocks.ts'

/**
 * The draft with what its note has got since: two people write one shopping list. It stays as it is if both have changed
 * the same block, unless it `holds` there, or if it has open suggestions, whose document lacks all this.
 */
export function withLaterLines(draft: DraftText, note: string, { holds = false } = {}): DraftText {
  const { content, suggested, base } = draft
  if (suggested || base === undefined || base === note || !hasVisibleText(content)) return draft
  if (content === note) return { content, base: note }
  const joined = joinBlocks(blocksOf(savedForm(base)), blocksOf(content), blocksOf(savedForm(note)), holds)
  return joined?.length ? { content: serializeMarkdown(joined), base: note } : draft
}

/** Without the blank line that an editor shows for an empty note. */
const blocksOf = (markdown: string) => (hasVisibleText(markdown) ? parseNote(markdown) : [])

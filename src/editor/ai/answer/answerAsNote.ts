import { dollarFormulas } from '../../../markdown/math/dollarFormulas.ts'
import { escapeHiddenTags } from '../../../markdown/text/escapeHiddenTags.ts'
import { normalizeBlocks } from '../../document/normalizeBlocks.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { withoutForeignMedia } from './withoutForeignMedia.ts'

/** The text of a note that an answer becomes. Without media from elsewhere, it stays as the model wrote it. */
export function answerAsNote(answer: string): string {
  const markdown = escapeHiddenTags(dollarFormulas(answer))
  const blocks = parseNote(markdown)
  const linked = withoutForeignMedia(blocks, () => new Set())
  return JSON.stringify(linked) === JSON.stringify(blocks)
    ? markdown
    : serializeMarkdown(normalizeBlocks(linked))
}

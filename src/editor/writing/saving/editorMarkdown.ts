import type { Descendant, SlateEditor } from 'platejs'
import { isBlock } from '../../document/nodeKinds.ts'
import { withoutTrailingLine, withoutTrailingTask } from '../../document/trailingLine.ts'
import { serializeMarkdownSafely } from '../../markdown/safeConversion.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { unparsedTexts } from '../../surface/longNotes/UnparsedText.ts'
import { trimLines } from './trimLines.ts'
import { withoutDiscussions } from './withoutDiscussions.ts'
import { withTypedText } from './withTypedText.ts'

/** The whole note as Markdown, or `fallback` if it cannot be serialized. */
export function editorMarkdown(editor: SlateEditor, fallback: string): string {
  unparsedTexts.get(editor)?.parseAll()
  return draftMarkdown(editor, fallback)
}

/** The same for a draft, without a wait: what is not parsed yet stands in it as it was stored. */
export function draftMarkdown(editor: SlateEditor, fallback: string): string {
  const write = () => {
    const blocks = withTypedText(editor)
    const unparsed = unparsedTexts.get(editor)
    const from = unparsed?.length ? unparsed.index : 0
    const end = serializeMarkdown(withoutTrailingTask(withoutTrailingLine(storedBlocks(blocks.slice(from)))))
    if (!unparsed?.length) return end
    const start = serializeMarkdown(storedBlocks(blocks.slice(0, from)))
    return [start, unparsed.markdown, end].filter(Boolean).join('\n\n')
  }
  return serializeMarkdownSafely(write, fallback)
}

const storedBlocks = (blocks: Descendant[]) => withoutDiscussions(blocks).map(trimLines).filter(isBlock)

/** Each block's Markdown is kept beside it. Made here, it costs no time between two keys later. */
export const keepMarkdown = (blocks: Descendant[]) => void serializeMarkdown(storedBlocks(blocks))

import type { SlateEditor } from 'platejs'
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
  const write = () =>
    serializeMarkdown(
      withoutTrailingTask(
        withoutTrailingLine(withoutDiscussions(withTypedText(editor)).map(trimLines).filter(isBlock)),
      ),
    )
  return serializeMarkdownSafely(write, fallback)
}

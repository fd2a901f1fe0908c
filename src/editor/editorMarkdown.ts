import type { SlateEditor } from 'platejs'
import { withoutLastLine } from './lastLine.ts'
import { isBlock } from './markdown/nodeKinds.ts'
import { serializeMarkdownSafely } from './markdown/safeConversion.ts'
import { writeMarkdown } from './markdown/write/writeMarkdown.ts'
import { unreadTexts } from './opening/unreadTexts.ts'
import { withTypedFields } from './withTypedFields.ts'

/** The whole note as Markdown. Where it cannot be written, `last` stays its text. */
export function editorMarkdown(editor: SlateEditor, last: string): string {
  unreadTexts.get(editor)?.readAll()
  const write = () => writeMarkdown(withoutLastLine(withTypedFields(editor).filter(isBlock)))
  return serializeMarkdownSafely(write, last)
}

import type { PlateEditor } from 'platejs/react'
import type { ClipboardEvent } from 'react'
import { isField } from './isField.ts'
import { hasSeparateLines } from './markdown/clipboard/hasSeparateLines.ts'
import { htmlToMarkdown } from './markdown/clipboard/htmlToMarkdown.ts'
import { isRichHtmlPaste } from './markdown/clipboard/isRichHtmlPaste.ts'
import { readNote } from './markdown/openNote.ts'
import { pasteIntoCode } from './pasteIntoCode.ts'
import { catchUpSelection } from './surface/catchUpSelection.ts'

const filesOf = ({ items }: DataTransfer) =>
  Array.from(items).flatMap((item) => (item.kind === 'file' ? (item.getAsFile() ?? []) : []))

/** A spreadsheet brings its cells as a table and as a picture of it. The table is what was copied. */
const hasOwnText = (html: string) =>
  html !== '' && new DOMParser().parseFromString(html, 'text/html').body.textContent.trim() !== ''

/** Pastes what the editor alone would get wrong. Everything else goes on to it. */
export function pasteIntoEditor(
  event: ClipboardEvent,
  editor: PlateEditor,
  onPasteFiles?: (files: File[]) => void,
) {
  const { clipboardData, target } = event
  if (isField(target) || editor.dom.readOnly) return
  catchUpSelection(editor)
  const swallow = () => {
    event.preventDefault()
    event.stopPropagation()
  }
  const html = clipboardData.getData('text/html')
  const files = filesOf(clipboardData)
  if (files.length > 0 && onPasteFiles && !hasOwnText(html)) {
    swallow()
    onPasteFiles(files)
    return
  }
  if (editor.api.above({ match: { type: 'code_block' } })) {
    swallow()
    pasteIntoCode(editor, clipboardData.getData('text/plain'))
    return
  }
  // What was copied here has a form of its own, which loses nothing.
  if (clipboardData.getData('application/x-slate-fragment')) return
  // Code that names its language is best read by the editor, which keeps it.
  const isShortCode = clipboardData.getData('vscode-editor-data') !== ''
  if (!isRichHtmlPaste(html) && (isShortCode || !hasSeparateLines(html))) return
  const markdown = htmlToMarkdown(html)
  if (!markdown) return
  swallow()
  editor.tf.insertFragment(readNote(markdown))
}

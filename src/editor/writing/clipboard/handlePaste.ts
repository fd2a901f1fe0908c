import type { PlateEditor } from 'platejs/react'
import type { ClipboardEvent } from 'react'
import { passageMark } from '../../../markdown/copyPassage.ts'
import { noteFormat } from '../../../markdown/htmlForPrograms.ts'
import { isTooComplex } from '../../../markdown/render/isTooComplex.ts'
import { hasCopiedWords } from '../../../platform/hasCopiedWords.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { translations } from '../../../texts/translations.ts'
import type { EditorDocument } from '../../document/document.ts'
import { isMisread, isRichHtmlPaste } from '../../markdown/html/copiedHtml.ts'
import { htmlToMarkdown } from '../../markdown/html/htmlToMarkdown.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { moveCaretBehindVoid } from '../../surface/caret/moveCaretBehindVoid.ts'
import { syncSelection } from '../../surface/caret/syncSelection.ts'
import { isFormField } from '../../surface/keyboard/isFormField.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { insertLineBehind } from '../blocks/insertBehind.ts'
import { insertWithPictures } from '../media/insertWithPictures.ts'
import { keepTypingMarks } from './clipboardKits.ts'
import { inlineStyles } from './inlineStyles.ts'
import { insertCode } from './insertCode.ts'

/** Handles files, code and rich HTML, which the framework would paste wrongly. It handles everything else. */
export function handlePaste(
  event: ClipboardEvent,
  editor: PlateEditor,
  onPasteFiles?: (files: File[]) => void,
) {
  const { clipboardData, target, currentTarget } = event
  // React events also bubble here from portals, such as the card of a comment.
  if (!(target instanceof Node && currentTarget.contains(target))) return
  if (editor.dom.readOnly) return
  if (isFormField(target)) {
    // While blocks are selected, a field of their own has the focus.
    if (!target.matches('.block-selection')) return
    insertLineBehind(editor)
    focusNow(editor)
  }
  const isAsText = isPastedAsText(editor)
  syncSelection(editor)
  const insert = (fragment: EditorDocument) =>
    keepTypingMarks(editor, () =>
      insertWithPictures(editor, fragment, (blocks) => editor.tf.insertFragment(blocks)),
    )
  const consume = () => {
    event.preventDefault()
    event.stopPropagation()
  }
  const html = clipboardData.getData('text/html')
  const files = filesIn(clipboardData)
  if (files.length > 0 && onPasteFiles && !hasCopiedWords(html)) {
    consume()
    onPasteFiles(files)
    return
  }
  if (editor.api.above({ match: { type: 'code_block' } })) {
    consume()
    insertCode(editor, clipboardData.getData('text/plain'))
    return
  }
  if (isAsText) {
    consume()
    insert(plainParagraphs(clipboardData.getData('text/plain')))
    return
  }
  // They are on the disk, where no page can read them.
  if (/<img[^>]{1,2000}src=["']?file:/i.test(html)) {
    RootStore.Get(ToastPlugin).error(translations.t('pictures-not-pasted'))
    if (!hasCopiedWords(html)) {
      consume()
      return
    }
  }
  moveCaretBehindVoid(editor)
  // The editor's own format is lossless.
  if (clipboardData.getData('application/x-slate-fragment')) return
  // The framework keeps the language that a code editor names.
  const hasLanguage = clipboardData.getData('vscode-editor-data') !== ''
  const isPassage = html.includes(passageMark)
  const isRich = isPassage || isRichHtmlPaste(html) || (!hasLanguage && isMisread(html))
  const text = clipboardData.getData('text/plain')
  const note = clipboardData.getData(noteFormat)
  const markdown =
    note ||
    (isRich
      ? htmlToMarkdown(inlineStyles(html), {
          marks: {},
          hasElementMarks: isPassage,
          isDocument: wordProcessor.test(html),
        })
      : html
        ? ''
        : text)
  if (isTooComplex(markdown)) {
    consume()
    insert(plainParagraphs(text || markdown))
  } else if ((note || isRich) && markdown) {
    consume()
    insert(parseNote(markdown))
  }
}

/** Whether Ctrl+Shift+V was pressed. The framework forgets the last key as soon as the selection changes. */
function isPastedAsText({ dom: { currentKeyboardEvent: pressed } }: PlateEditor): boolean {
  if (!pressed?.shiftKey || !(pressed.ctrlKey || pressed.metaKey)) return false
  return pressed.key.toLowerCase() === 'v' || pressed.code === 'KeyV'
}

const wordProcessor = /docs-internal-guid|urn:schemas-microsoft-com:office:word|content="LibreOffice/

/** A text without its Markdown, as it stands. */
const plainParagraphs = (text: string): EditorDocument =>
  text
    .replace(/\r\n?/g, '\n')
    .split(/\n{2,}/)
    .map((paragraph) => ({ type: 'p', children: [{ text: paragraph }] }))

const filesIn = ({ items }: DataTransfer) =>
  Array.from(items).flatMap((item) => (item.kind === 'file' ? (item.getAsFile() ?? []) : []))

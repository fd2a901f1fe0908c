import { type PlateEditor, useEditorRef } from 'platejs/react'
import { saveBlob } from '../../../platform/saveBlob.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { translations } from '../../../texts/translations.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { plainText } from '../../document/plainText.ts'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'
import { withLoadedCode } from '../../tools/toolbar/withLoadedCode.ts'
import { editorMarkdown } from '../../writing/saving/editorMarkdown.ts'
import { NoteTooLong } from './NoteTooLong.ts'

/** The actions that save the note of an editor as a file. */
export function useEditorExport() {
  const editor = useEditorRef()
  return {
    exportToHtml: () => exportNote(editor, 'html'),
    exportToPdf: () => exportNote(editor, 'pdf'),
    exportToImage: () => exportNote(editor, 'png'),
    exportToWord: () => exportNote(editor, 'docx'),
    exportToMarkdown: async () => {
      parseWholeNote(editor)
      // A note that can't be converted is saved as plain words: an empty file would look like the note.
      const markdown = editorMarkdown(editor, plainText(editor.children))
      void saveBlob(new Blob([markdown], { type: 'text/markdown;charset=utf-8' }), fileName('md'))
    },
  }
}

/** Not derived from the note, whose title may be nobody else's business. */
const fileName = (extension: string) => `quenzo-note.${extension}`

const exportNote = (editor: PlateEditor, format: 'html' | 'pdf' | 'png' | 'docx') =>
  withLoadedCode(
    'exporting-note',
    () => import('./formats.ts'),
    async ({ formats }) => {
      parseWholeNote(editor)
      try {
        void saveBlob(await formats[format](editor.children.filter(isBlock)), fileName(format))
      } catch (error) {
        if (!(error instanceof NoteTooLong)) throw error
        RootStore.Get(ToastPlugin).error(translations.t('too-long-for-picture'))
      }
    },
  )

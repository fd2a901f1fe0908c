import { type PlateEditor, useEditorRef } from 'platejs/react'
import type { EditorDocument } from '../../document/document.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { withLoadedCode } from '../../tools/toolbar/withLoadedCode.ts'
import { insertImported } from './insertImported.ts'

type ParseFile = (file: File) => Promise<EditorDocument>

/** The actions that insert the content of a file into the note. */
export function useEditorImport() {
  const editor = useEditorRef()
  return {
    openHtmlFilePicker: () =>
      pickFile(editor, 'text/html', async () => (await import('./parseExportedPage.ts')).parseExportedPage),
    openMdFilePicker: () =>
      pickFile(editor, '.md,.mdx', async () => async (file) => parseNote(await file.text())),
    openDocxFilePicker: () =>
      pickFile(editor, '.docx', async () => (await import('./parseWordFile.ts')).parseWordFile),
  }
}

/** Lets the user choose a file, and loads what parses it. */
function pickFile(editor: PlateEditor, accept: string, loadParser: () => Promise<ParseFile>) {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = accept
  input.onchange = () => {
    const [file] = input.files ?? []
    if (!file) return
    const place = editor.selection && editor.api.rangeRef(editor.selection, { affinity: 'backward' })
    void withLoadedCode('importing-file', loadParser, async (parse) =>
      insertImported(editor, await parse(file), place),
    )
  }
  input.click()
}

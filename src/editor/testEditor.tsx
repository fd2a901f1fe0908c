import type { PlateEditor } from 'platejs/react'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../ui/styles.css'
import { initTranslations } from '../texts/translations.ts'
import { editorMarkdown } from './editorMarkdown.ts'
import { MarkdownEditor, type MarkdownEditorProps } from './MarkdownEditor.tsx'

const texts = initTranslations()

/** An editor on the page of a test, with the caret at its end. */
export async function openEditor(content = '', props: Partial<MarkdownEditorProps> = {}) {
  await texts
  let editor: PlateEditor | undefined
  const screen = await render(
    <MarkdownEditor
      variant="note"
      documentId="test"
      content={content}
      autoFocus
      {...props}
      onEditorReady={(ready) => {
        editor = ready
      }}
    />,
  )
  if (!editor) throw new Error('No editor')
  const opened = editor
  return {
    ...screen,
    editor: opened,
    surface: page.getByRole('textbox'),
    type: (keys: string) => userEvent.keyboard(keys),
    /** The note as it would be stored, without the invisible characters that keep empty places. */
    markdown: () => editorMarkdown(opened, '').replaceAll('\u200B', '').trim(),
  }
}

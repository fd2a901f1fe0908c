import type { PlateEditor } from 'platejs/react'
import type { ReactNode } from 'react'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../ui/styles.css'
import { initTranslations } from '../texts/translations.ts'
import { MarkdownEditor, type MarkdownEditorProps } from './MarkdownEditor.tsx'
import { storedNote } from './testNote.ts'

const texts = initTranslations()

/** Renders an editor for a test, with the caret at its end. */
export async function openEditor(
  content = '',
  props: Partial<MarkdownEditorProps> = {},
  wrap: (editor: ReactNode) => ReactNode = (editor) => editor,
) {
  await texts
  let editor: PlateEditor | undefined
  const screen = await render(
    wrap(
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
    ),
  )
  if (!editor) throw new Error('No editor')
  const opened = editor
  return {
    ...screen,
    editor: opened,
    surface: page.getByRole('textbox'),
    type: (keys: string) => userEvent.keyboard(keys),
    /** The note as it would be saved, without zero-width spaces and the ids of callouts and media. */
    markdown: () => storedNote(opened).replaceAll('\u200B', '').trim(),
  }
}

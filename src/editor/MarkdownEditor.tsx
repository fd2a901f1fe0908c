import { Plate, PlateContainer, type PlateEditor } from 'platejs/react'
import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { useTranslation } from '../texts/useTranslation.ts'
import { createNoteEditor } from './createNoteEditor.ts'
import { focusText } from './focusLastEditor.ts'
import { isField } from './isField.ts'
import { readInPauses } from './opening/readInPauses.ts'
import { pasteIntoEditor } from './pasteIntoEditor.ts'
import { pressEditorKey } from './pressEditorKey.ts'
import { registerText } from './registerText.ts'
import { EditorSurface } from './surface/EditorSurface.tsx'
import { PendingDrawings } from './surface/PendingDrawings.tsx'
import '../ui/prose.css'
import './editor.css'
import { useChangeReports } from './useChangeReports.ts'

export interface MarkdownEditorProps {
  /** The composer of short notes, or the editor of long ones. Both can do the same; their sizes differ. */
  variant: 'quenz' | 'note'
  /** Loaded when the editor is built. Later changes do not reach it. */
  content: string
  /** With the variant, which document this is: another one gets an editor and a history of its own. */
  documentId: string
  onChange?: (markdown: string) => void
  placeholder?: string
  onEditorReady?: (editor: PlateEditor) => void
  onQuickSend?: () => void
  /** A centred column for reading and writing on a full screen. */
  desktopExpanded?: boolean
  mobileExpanded?: boolean
  /** In the sheet that comes from below on phones. */
  mobileSheet?: boolean
  autoFocus?: boolean
  /** The host scrolls the editor. */
  containedScroll?: boolean
  readOnly?: boolean
  onPasteFiles?: (files: File[]) => void
}

/** Writes a note as formatted text, and hands it back as Markdown. */
export const MarkdownEditor = (props: MarkdownEditorProps) => (
  <DocumentEditor key={`${props.variant} ${props.documentId}`} {...props} />
)

function DocumentEditor(props: MarkdownEditorProps) {
  const { variant, content, onChange, onEditorReady, onQuickSend, onPasteFiles } = props
  const { placeholder, readOnly = false, autoFocus = false } = props
  const { t } = useTranslation()
  const [editor] = useState(() => createNoteEditor(content))
  const reportChange = useChangeReports(editor, content, onChange)

  const start = useEffectEvent(() => {
    onEditorReady?.(editor)
    const surface = editor.api.toDOMNode(editor)
    if (!surface) return
    registerText(editor, surface)
    if (autoFocus && !readOnly) focusText(surface)
  })
  useLayoutEffect(() => start(), [])
  useEffect(() => readInPauses(editor), [editor])

  return (
    <Plate editor={editor} readOnly={readOnly} onValueChange={reportChange}>
      <PlateContainer
        className="note-editor"
        data-variant={variant}
        data-desktop-expanded={props.desktopExpanded || undefined}
        data-mobile-expanded={props.mobileExpanded || undefined}
        data-mobile-sheet={props.mobileSheet || undefined}
        data-contained-scroll={props.containedScroll || undefined}
        onKeyDownCapture={(event) => pressEditorKey(event, editor, onQuickSend)}
        // A field in the text is part of the note, but the editor hears nothing of what is typed into it.
        onInput={({ target, currentTarget }) => {
          if (isField(target) && currentTarget.contains(target)) reportChange()
        }}
        onPasteCapture={(event) => pasteIntoEditor(event, editor, onPasteFiles)}
      >
        <EditorSurface
          placeholder={placeholder}
          aria-label={placeholder ?? t('note')}
          readOnly={readOnly}
          className="prose"
        />
        <PendingDrawings editor={editor} />
      </PlateContainer>
    </Plate>
  )
}

import { Plate, PlateContainer, type PlateEditor } from 'platejs/react'
import { use, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { useTranslation } from '../texts/useTranslation.ts'
import { createNoteEditor } from './createNoteEditor.ts'
import { modKeyLabel } from './kits/toolbars/modKeyLabel.ts'
import { type EditorHandle, editorHandles, focusText } from './surface/caret/focusLastEditor.ts'
import { type Beginning, placeCaret } from './surface/caret/placeCaret.ts'
import { scrollToPlace } from './surface/caret/scrollToCaret.ts'
import { showSelection } from './surface/caret/syncSelection.ts'
import { visibleRange } from './surface/caret/visibleRange.ts'
import { keepWrittenPlace } from './surface/caret/writtenPlaces.ts'
import { EditorSurface } from './surface/EditorSurface.tsx'
import { keepInView, whileSettling } from './surface/keepInView.ts'
import { handleKeyDown } from './surface/keyboard/handleKeyDown.ts'
import { isFormField } from './surface/keyboard/isFormField.ts'
import { parseWhenIdle } from './surface/longNotes/parseWhenIdle.ts'
import { parseWholeNote } from './surface/longNotes/UnparsedText.ts'
import { PendingRenders } from './surface/renderNow.tsx'
import { EditorHostContext } from './tools/toolbar/EditorHostContext.ts'
import { focusTools } from './tools/toolbar/openToolbars.ts'
import { handlePaste } from './writing/clipboard/handlePaste.ts'
import { keepMarkdown } from './writing/saving/editorMarkdown.ts'
import { parseSuggested } from './writing/saving/suggestedDocument.ts'
import { type OnChange, useDebouncedChange } from './writing/saving/useDebouncedChange.ts'
import '../ui/prose.css'
import './editor.css'

export interface MarkdownEditorProps {
  /** The size: "quenz" for the composer of short notes, "note" for long ones. */
  variant: 'quenz' | 'note'
  /** The initial Markdown. Later changes are ignored. */
  content: string
  /** The initial document, if it has open suggestions. */
  suggested?: string
  /** Another id or variant mounts a new editor with its own undo history. */
  documentId: string
  onChange?: OnChange
  placeholder?: string
  onEditorReady?: (editor: PlateEditor) => void
  onQuickSend?: () => void
  /** A centred column on a full screen. */
  desktopExpanded?: boolean
  mobileExpanded?: boolean
  /** In a bottom sheet on phones. */
  mobileSheet?: boolean
  autoFocus?: boolean
  /** Where the text opens. Otherwise the caret is behind it. */
  beginning?: Beginning
  /** The parent scrolls the editor. */
  containedScroll?: boolean
  readOnly?: boolean
  onPasteFiles?: (files: File[]) => void
}

/** A rich text editor for a note in Markdown. */
export const MarkdownEditor = (props: MarkdownEditorProps) => (
  <DocumentEditor key={`${props.variant} ${props.documentId}`} {...props} />
)

function DocumentEditor(props: MarkdownEditorProps) {
  const { variant, content, suggested, onChange, onEditorReady, onQuickSend, onPasteFiles } = props
  const { documentId, beginning, placeholder, readOnly = false, autoFocus = false } = props
  const { t } = useTranslation()
  const host = use(EditorHostContext)
  const wayOut =
    host?.contained || host?.expanded
      ? t('escape-closes-text', { key: `${modKeyLabel}Enter` })
      : t('tab-leaves-text')
  const [editor] = useState(() => {
    const editor = createNoteEditor(content, parseSuggested(suggested))
    if (beginning) placeCaret(editor, documentId, beginning)
    return editor
  })
  const reportChange = useDebouncedChange(editor, content, (...text) => {
    if (variant === 'note') keepWrittenPlace(editor, documentId)
    onChange?.(...text)
  })

  const setUp = useEffectEvent(() => {
    onEditorReady?.(editor)
    const surface = editor.api.toDOMNode(editor)
    if (!surface) return
    editorHandles.set(surface, handleOf(editor))
    const [block] = (beginning && editor.api.block()) || []
    if (autoFocus && !readOnly) {
      if (block) surface.focus({ preventScroll: true })
      else focusText(surface)
    }
    if (!block) return
    // On a phone, this would open the keyboard.
    if (autoFocus || readOnly) showSelection(editor)
    keepInView(() => editor.api.toDOMNode(block), 'center')
    // Of a paragraph that is higher than the window, people would only see the middle.
    whileSettling(() => {
      const caret = editor.selection && editor.api.toDOMRange(editor.selection)
      if (caret) scrollToPlace(caret)
    })
  })
  useLayoutEffect(() => setUp(), [])
  useEffect(() => parseWhenIdle(editor, keepMarkdown), [editor])
  useEffect(() => {
    const parseAll = () => parseWholeNote(editor)
    window.addEventListener('beforeprint', parseAll)
    return () => window.removeEventListener('beforeprint', parseAll)
  }, [editor])

  return (
    <Plate editor={editor} readOnly={readOnly} onValueChange={reportChange}>
      <PlateContainer
        className="note-editor"
        data-variant={variant}
        data-desktop-expanded={props.desktopExpanded || undefined}
        data-mobile-expanded={props.mobileExpanded || undefined}
        data-mobile-sheet={props.mobileSheet || undefined}
        data-contained-scroll={props.containedScroll || undefined}
        onKeyDownCapture={(event) => handleKeyDown(event, editor, onQuickSend)}
        onKeyDown={(event) => focusTools(event, editor)}
        // Form fields in the text are part of the note, but the framework ignores their input events.
        onInput={({ target, currentTarget }) => {
          if (isFormField(target) && currentTarget.contains(target)) reportChange()
        }}
        onPasteCapture={(event) => handlePaste(event, editor, onPasteFiles)}
      >
        <EditorSurface
          placeholder={placeholder}
          aria-label={placeholder ?? t('note')}
          aria-description={readOnly ? undefined : `${wayOut} ${t('key-to-buttons')}`}
          readOnly={readOnly}
          className="prose"
        />
        <PendingRenders editor={editor} />
      </PlateContainer>
    </Plate>
  )
}

/** What other parts of the page can ask of this editor. */
const handleOf = (editor: PlateEditor): EditorHandle => ({
  select(block) {
    const element = block && editor.api.toSlateNode(block)
    const path = element && editor.api.findPath(element)
    const point = path ? editor.api.start(path) : (visibleRange(editor)?.focus ?? editor.api.end([]))
    if (!point) return undefined
    editor.tf.select(point)
    return editor.api.toDOMRange({ anchor: point, focus: point })
  },
  parseAll: () => parseWholeNote(editor),
})

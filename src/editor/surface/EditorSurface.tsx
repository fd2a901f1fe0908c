import type { RenderChunkProps } from 'platejs'
import { PlateContent, type PlateEditor, useEditorRef } from 'platejs/react'
import { type ComponentProps, cloneElement, type FocusEvent, useMemo } from 'react'
import { drawElement } from './drawElement.tsx'
import { drawSelectionEnds } from './drawSelectionEnds.ts'
import { drawLeaf, drawText } from './drawText.tsx'
import { takeTypedText } from './takeTypedText.ts'

const drawChunk = ({ attributes, children, lowest }: RenderChunkProps) =>
  lowest ? <div {...attributes}>{children}</div> : children

/**
 * React remembers the selection before every commit by walking through the whole focused element whose
 * `contentEditable` is "true". The editor restores its selection itself, and the walk takes 5 ms in a long note.
 */
function spareSelectionWalk(element: HTMLElement) {
  Object.defineProperty(element, 'contentEditable', {
    configurable: true,
    get: () => 'inherit',
    set: (value) => element.setAttribute('contenteditable', value),
  })
}

/**
 * While its caret is being placed, the editor takes a loss of the focus for a side effect of that. It would then pull
 * the focus back at its next drawing, out of a form that is being filled in, or refuse to take it when asked to.
 */
function noticeLeaving(editor: PlateEditor, { currentTarget, relatedTarget }: FocusEvent) {
  if (relatedTarget && !currentTarget.contains(relatedTarget)) editor.tf.blur()
}

/** Keyboards on screen correct and capitalise what is written. Password managers would cover it with their buttons. */
const typing = {
  autoComplete: 'off',
  autoCapitalize: 'sentences',
  autoCorrect: 'on',
  inputMode: 'text',
  enterKeyHint: 'enter',
  'aria-autocomplete': 'none',
  'data-1p-ignore': 'true',
  'data-lpignore': 'true',
  'data-form-type': 'other',
} as const

function prepare(element: HTMLElement | null) {
  if (!element) return
  spareSelectionWalk(element)
  return drawSelectionEnds(element)
}

export function EditorSurface(props: ComponentProps<typeof PlateContent>) {
  const editor = useEditorRef()
  const drawing = useMemo(
    () => ({
      renderElement: drawElement(editor),
      renderLeaf: drawLeaf(editor),
      renderText: drawText,
      renderChunk: drawChunk,
      onDOMBeforeInput: (event: InputEvent) => !editor.api.isReadOnly() && takeTypedText(editor, event),
      onBlurCapture: (event: FocusEvent) => noticeLeaving(editor, event),
    }),
    [editor],
  )
  return (
    <PlateContent
      {...typing}
      {...props}
      ref={prepare}
      renderEditable={(editable) => cloneElement(editable, drawing)}
    />
  )
}

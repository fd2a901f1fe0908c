import { getPluginByType, type RenderChunkProps, type RenderElementProps, type SlateEditor } from 'platejs'
import { PlateContent, type PlateEditor, useEditorRef } from 'platejs/react'
import { type ComponentProps, cloneElement, createElement, type FocusEvent, useMemo } from 'react'
import { BlockErrorBoundary } from '../elements/BlockErrorBoundary.tsx'
import { TodoBox } from '../elements/TodoBox.tsx'
import { blockAttributes } from './blockAttributes.ts'
import { drawLeaf, drawText } from './drawText.tsx'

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

/** From so many blocks on. In shorter notes the browser writes: only then do some systems correct what is typed. */
const longNote = 100

/** Its keyboards change the text behind the editor's back, which has its own way to follow them. */
const isAndroid = /Android/.test(navigator.userAgent)

/**
 * Writes a typed letter in place of the browser, which would first count all characters before the caret. Answers
 * whether it did: all that is not plain typing at the caret is left to the framework.
 */
function takeTypedText(editor: SlateEditor, event: InputEvent): boolean {
  const { inputType, data, cancelable, isComposing } = event
  if (inputType !== 'insertText' || !data || !cancelable || isComposing || isAndroid) return false
  const [target] = event.getTargetRanges()
  const place =
    target?.collapsed && editor.api.toSlateRange(target, { exactMatch: false, suppressThrow: true })
  if (!place) return false
  // A letter may come before the news that the caret has moved. The framework would put the caret back behind it.
  editor.tf.select(place)
  if (editor.children.length < longNote) return false
  event.preventDefault()
  editor.tf.insertText(data)
  return true
}

/** The groups around a place in an editor: that of its block, and in long code that of its line. */
function groupsAround(editor: HTMLElement, node: Node | null): HTMLElement[] {
  const element = node instanceof Element ? node : node?.parentElement
  const group = element?.closest<HTMLElement>('[data-slate-chunk]')
  return group && editor.contains(group) ? [group, ...groupsAround(editor, group.parentElement)] : []
}

/**
 * Has the ends of a selection drawn even when they are out of sight. Chromium forgets an end that is not: what is
 * typed over a long selection would replace a part of it only.
 */
function drawSelectionEnds(editor: HTMLElement): () => void {
  let drawn: HTMLElement[] = []
  const update = () => {
    const selection = window.getSelection()
    const ends = selection?.isCollapsed === false ? [selection.anchorNode, selection.focusNode] : []
    const groups = ends.flatMap((node) => groupsAround(editor, node))
    for (const group of drawn) group.style.contentVisibility = ''
    for (const group of groups) group.style.contentVisibility = 'visible'
    drawn = groups
  }
  document.addEventListener('selectionchange', update)
  return () => document.removeEventListener('selectionchange', update)
}

/**
 * Draws the elements of a document by the component, or else the tag, that their plugin names. A wrapper or a
 * subscription in each block would run at every key: in a long note that is a second of work for a word.
 */
const drawElement =
  (editor: PlateEditor) =>
  ({ element, attributes, children }: RenderElementProps) => {
    const { node: Component, as } = getPluginByType(editor, element.type)?.render ?? {}
    const box = element.listStyleType === 'todo' && <TodoBox editor={editor} element={element} />
    const draw = (all: typeof attributes, tag: string) =>
      Component ? (
        <Component editor={editor} element={element} attributes={all}>
          {children}
        </Component>
      ) : (
        createElement(as ?? tag, all, box, children)
      )
    if (editor.api.isInline(element)) return draw(attributes, 'span')
    const own = blockAttributes(element)
    return (
      <BlockErrorBoundary attributes={attributes} element={element} resetKey={element}>
        {Component && box ? (
          // What draws itself, as code and pictures do, has no place for the box of a task.
          <div {...own}>
            {box}
            {draw(attributes, 'p')}
          </div>
        ) : (
          draw({ ...attributes, ...own }, 'p')
        )}
      </BlockErrorBoundary>
    )
  }

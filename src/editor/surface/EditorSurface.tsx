import { PathApi, type Point, RangeApi, type RenderChunkProps, type SlateEditor } from 'platejs'
import { PlateContent, type PlateEditor, useEditorRef } from 'platejs/react'
import {
  type ComponentProps,
  cloneElement,
  type FocusEvent,
  type MouseEvent,
  useEffect,
  useMemo,
  useState,
} from 'react'
import { IS_FOCUSED } from 'slate-dom'
import { hasSplitTexts } from '../marks/comments/hasSplitTexts.ts'
import { SuggestionPlugin } from '../marks/suggestions/SuggestionPlugin.ts'
import { adoptForeignText } from './adoptForeignText.ts'
import { deleteBeforeComposing, hasAndroidKeyboard, hasPendingInput, leaveFocus } from './androidInput.ts'
import { scrollToCaret } from './caret/scrollToCaret.ts'
import { showSelection, syncSelection } from './caret/syncSelection.ts'
import { followDirections } from './followDirections.ts'
import { insertLines } from './insertLines.ts'
import { isFormField } from './keyboard/isFormField.ts'
import { removeComposedElements } from './removeComposedElements.ts'
import { renderElement } from './renderElement.tsx'
import { flushPendingRenders, renderNow } from './renderNow.tsx'
import { renderLeaf, renderText } from './renderText.tsx'
import { unwrapWords } from './unwrapWords.ts'

// The types of the two packages describe the same editor, but don't match.
const focused: WeakMap<object, boolean> = IS_FOCUSED

/** Hints for on-screen keyboards, and for password managers, whose buttons would cover the text. */
const inputHints = {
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

/** The contenteditable element with the document. */
export function EditorSurface(props: ComponentProps<typeof PlateContent>) {
  const editor = useEditorRef()
  useEffect(() => followDirections(editor), [editor])
  const [setUpElement] = useState(() => elementSetUp(editor))
  const editableProps = useMemo(
    () => ({
      renderElement: renderElement(editor),
      renderLeaf: renderLeaf(editor),
      renderText,
      renderChunk,
      onDOMBeforeInput: (event: InputEvent) => !editor.api.isReadOnly() && insertTypedText(editor, event),
      onBlurCapture: (event: FocusEvent) => handleBlur(editor, event),
      ...selectionKeeper(editor),
    }),
    [editor],
  )
  return (
    <PlateContent
      {...(props.readOnly ? {} : inputHints)}
      {...props}
      onBlur={keepSelection}
      onClick={(event) => selectParagraph(editor, event)}
      ref={setUpElement}
      renderEditable={(editable) => cloneElement(editable, editableProps)}
      scrollSelectionIntoView={scrollToCaret}
    />
  )
}

const renderChunk = ({ attributes, children, lowest }: RenderChunkProps) =>
  lowest ? <div {...attributes}>{children}</div> : children

/**
 * With a triple click, browsers select a paragraph and the start of what follows. Between two lines that is right, and lets
 * Backspace remove the first. Above a picture or a table, the framework would replace only some of the words.
 */
function selectParagraph(editor: PlateEditor, { detail, target }: MouseEvent) {
  const node = detail >= 3 && target instanceof Element && editor.api.toSlateNode(target)
  const path = node && editor.api.findPath(node)
  const [, paragraph] = (path && path.length > 0 && editor.api.block({ at: editor.api.start(path) })) || []
  if (!paragraph) return
  const [, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  const isInNext = end && PathApi.isDescendant(end.path, PathApi.next(paragraph))
  if (!isInNext || editor.api.void({ at: end })) editor.tf.select(paragraph)
}

/** Shorter notes, in blocks, leave typing to the browser: some systems only autocorrect text that it inserts itself. */
const longNote = 100

/**
 * Inserts typed text in place of the browser, which would first count all characters before the caret. Returns whether
 * it did: anything but plain typing at the caret is left to the framework.
 */
function insertTypedText(editor: SlateEditor, event: InputEvent): boolean {
  const { inputType, data, cancelable, isComposing } = event
  if (inputType !== 'insertText' || !data || !cancelable || isComposing) return false
  // Android also pastes this way.
  if (hasAndroidKeyboard && (data.includes('\n') || hasPendingInput(editor))) return false
  // In Safari, text expanders insert a template so, and the framework would make a single block of its lines.
  if (data.includes('\n')) {
    event.preventDefault()
    syncSelection(editor)
    insertLines(editor, data)
    // The next event finds its place in the DOM.
    renderNow(editor)
    return true
  }
  const [target] = event.getTargetRanges()
  const range =
    target?.collapsed && editor.api.toSlateRange(target, { exactMatch: false, suppressThrow: true })
  if (!range) return false
  if (!isBehindLink(editor, range.anchor)) {
    // The event may arrive before `selectionchange`, and the framework would insert at the old caret.
    editor.tf.select(range)
    const isSuggesting = editor.getOption(SuggestionPlugin, 'isSuggesting')
    // The browser would insert into the text at the caret, but a suggestion or what follows a comment gets its own.
    const isLeftToBrowser = !hasAndroidKeyboard && editor.children.length < longNote
    if (isLeftToBrowser && !isSuggesting && !hasSplitTexts(editor)) return false
  }
  event.preventDefault()
  editor.tf.insertText(data)
  return true
}

/** Whether the caret is right behind the link at whose end Chromium would insert. To the browser both are the same. */
function isBehindLink(editor: SlateEditor, point: Point): boolean {
  const { offset, path } = editor.selection?.anchor ?? {}
  const [, link] = (offset === 0 && editor.api.above({ at: point, match: { type: 'a' } })) || []
  return !!path && !!link && editor.api.isEnd(point, link) && PathApi.equals(path, PathApi.next(link))
}

/**
 * The framework ignores a blur while it is placing the caret. Its next render would then take the focus back from a form
 * that is being filled in, or from a field inside the text, or it would not focus the editor when asked to.
 */
function handleBlur(editor: PlateEditor, { currentTarget, relatedTarget }: FocusEvent) {
  if (!relatedTarget) return
  if (isFormField(relatedTarget) || !currentTarget.contains(relatedTarget)) editor.tf.blur()
}

/** Safari's engine, which drops the selection where others keep it. */
const isWebKit = /AppleWebKit\/(?!.*Chrom(?:e|ium))/.test(navigator.userAgent)

/**
 * In Safari, the framework removes the selection when the text loses the focus, and a menu that was opened for the
 * selected words would close at once. Returning true prevents that.
 */
const keepSelection = ({ relatedTarget }: FocusEvent): true | undefined =>
  isWebKit && relatedTarget && !isFormField(relatedTarget) ? true : undefined

/**
 * When a dialog or menu returns the focus, browsers put the caret before the first letter of the note. A press places it
 * itself, in Firefox already before the text gets the focus and becomes `:active`.
 */
function selectionKeeper(editor: PlateEditor) {
  let isPressed = false
  return {
    // A render after the browser has selected more would take that back.
    onMouseMoveCapture: ({ buttons }: MouseEvent) => {
      if (buttons === 1) flushPendingRenders(editor)
    },
    onMouseDownCapture: () => {
      flushPendingRenders(editor)
      isPressed = true
      // The focus follows at once, if at all.
      setTimeout(() => {
        isPressed = false
      })
    },
    onFocusCapture: ({ target, currentTarget }: FocusEvent) => {
      if (target !== currentTarget) return
      // The framework ignores the focus while it is placing the caret. It would then leave the caret before each typed letter.
      focused.set(editor, true)
      const isPlaced = isPressed || currentTarget.matches(':active')
      if (!isPlaced) showSelection(editor)
    },
  }
}

/** The framework drops the cleanup function that a ref returns, so it runs when the ref gets null. */
function elementSetUp(editor: PlateEditor) {
  let cleanUp: (() => void) | undefined
  return (element: HTMLElement | null) => {
    cleanUp?.()
    cleanUp = undefined
    if (!element) return
    skipSelectionBackup(element)
    if (hasAndroidKeyboard) leaveFocus(element)
    const stops = [
      unwrapWords(editor, element),
      renderSelectionEnds(element),
      showWholeTables(editor),
      adoptForeignText(editor, element),
      removeComposedElements(editor, element),
      deleteBeforeComposing(editor, element),
    ]
    cleanUp = () => {
      for (const stop of stops) stop()
    }
  }
}

/**
 * Before every commit, React saves the selection by walking through the focused element if its `contentEditable` is
 * "true". The editor restores its selection itself, and the walk takes 5 ms in a long note.
 */
function skipSelectionBackup(element: HTMLElement) {
  Object.defineProperty(element, 'contentEditable', {
    configurable: true,
    get: () => 'inherit',
    set: (value) => element.setAttribute('contenteditable', value),
  })
}

/**
 * Renders the blocks around the caret and around both ends of a selection even when they are out of view. Chromium drops
 * an end that is not rendered, and typing over a long selection would replace only a part of it. Firefox moves the caret
 * past all that is not rendered. Returns a cleanup function.
 */
function renderSelectionEnds(editor: HTMLElement): () => void {
  let rendered = new Set<HTMLElement>()
  const update = () => {
    const selection = window.getSelection()
    const ends = [selection?.anchorNode, selection?.focusNode]
    const chunks = new Set(ends.flatMap((node) => chunksAround(editor, node).flatMap(withNeighbours)))
    for (const chunk of rendered) if (!chunks.has(chunk)) chunk.style.contentVisibility = ''
    for (const chunk of chunks) if (!rendered.has(chunk)) chunk.style.contentVisibility = 'visible'
    rendered = chunks
  }
  document.addEventListener('selectionchange', update)
  return () => document.removeEventListener('selectionchange', update)
}

/**
 * Dragged from the text beside it into a table, a selection covers all of the table for the framework. The page would show
 * only what the pointer has passed, and Backspace would delete the rest unseen. Returns a cleanup function.
 */
function showWholeTables(editor: PlateEditor): () => void {
  const update = () => {
    // After a tap on Android, the note may not have the last letters yet.
    if (window.getSelection()?.isCollapsed) return
    const shown = syncSelection(editor)
    if (shown && editor.selection && !RangeApi.equals(shown, editor.selection)) showSelection(editor)
  }
  document.addEventListener('mouseup', update)
  return () => document.removeEventListener('mouseup', update)
}

/** The chunks that contain a node: that of its block, and in long code that of its line. */
function chunksAround(editor: HTMLElement, node: Node | null | undefined): HTMLElement[] {
  const element = node instanceof Element ? node : node?.parentElement
  const chunk = element?.closest<HTMLElement>('[data-slate-chunk]')
  return chunk && editor.contains(chunk) ? [chunk, ...chunksAround(editor, chunk.parentElement)] : []
}

/** A chunk and those beside it, which an arrow key may reach. */
const withNeighbours = (chunk: HTMLElement): HTMLElement[] =>
  [chunk.previousElementSibling, chunk, chunk.nextElementSibling].filter(
    (element) => element instanceof HTMLElement,
  )

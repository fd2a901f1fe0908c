import { whileSettling } from '../keepInView.ts'
import { scrollToCaret } from './scrollToCaret.ts'

/** What other parts of the page can ask of a mounted editor, without loading its code. */
export interface EditorHandle {
  /**
   * Puts the caret before the text of a block, or at the end of the note, and returns its DOM range. A caret that is
   * only set in the DOM would be reset by the editor's next render.
   */
  select: (block?: Element) => Range | undefined
  /** Parses and renders all of a long note, whose middle is otherwise parsed when idle. */
  parseAll: () => void
}

/** By the contenteditable element. */
export const editorHandles = new WeakMap<Element, EditorHandle>()

const isRendered = (element: HTMLElement) => element.getClientRects().length > 0

/** Puts the caret at the end of an editor's text, or before that of a block, without scrolling the page. */
export function focusText(editor: HTMLElement, block?: Element) {
  const range = editorHandles.get(editor)?.select(block)
  editor.focus({ preventScroll: true })
  if (range) window.getSelection()?.setPosition(range.startContainer, range.startOffset)
}

/** Puts the caret at the end of the last visible editor: in the next frame, or at once with `now`. */
export function focusLastEditor(now = false, container: ParentNode | string = document): boolean {
  if (!now) {
    requestAnimationFrame(() => focusLastEditor(true, container))
    return false
  }
  const editors = resolve(container)?.querySelectorAll<HTMLElement>(
    '[data-slate-editor][contenteditable="true"]',
  )
  const editor = [...(editors ?? [])].findLast(isRendered)
  if (editor) focusText(editor)
  return editor !== undefined
}

/** Several elements may match, such as a dialog that closes while the next one opens: the last visible one counts. */
function resolve(container: ParentNode | string): ParentNode | undefined {
  if (typeof container !== 'string') return container
  return [...document.querySelectorAll<HTMLElement>(container)].findLast(isRendered)
}

/**
 * Focuses the editor of a dialog that is just opening, as soon as it has mounted. One that has the focus already, or the field
 * that stands in for it, keeps its caret: letters that are typed meanwhile would end up in two places. Gives up when the dialog
 * has closed, or does not open within `patience` frames.
 */
export function focusOverlayEditor(patience = 60) {
  const dialog = resolve('[data-overlay-only-content-body]')
  const isFocused =
    dialog &&
    (dialog.querySelector('textarea:focus, [data-slate-editor]:focus') !== null ||
      focusLastEditor(true, dialog))
  // At the end of a long text, it would be out of view.
  if (isFocused) whileSettling(scrollToCaret)
  else if (dialog || patience > 0) requestAnimationFrame(() => focusOverlayEditor(dialog ? 0 : patience - 1))
}

import { textsOnPage } from './textsOnPage.ts'

const hasBox = (element: HTMLElement) => element.getClientRects().length > 0

/** Of several alike, such as a dialog that closes while its successor opens, the last one in sight. */
function resolve(container: ParentNode | string): ParentNode | undefined {
  if (typeof container !== 'string') return container
  return [...document.querySelectorAll<HTMLElement>(container)].findLast(hasBox)
}

/** Puts the caret behind all text of an editor, or before that of a block, and leaves the page where it is. */
export function focusText(editor: HTMLElement, block?: Element) {
  const place = textsOnPage.get(editor)?.select(block)
  editor.focus({ preventScroll: true })
  if (place) window.getSelection()?.setPosition(place.startContainer, place.startOffset)
}

/** Puts the caret behind all text of the last editor in sight; unless told to do so now, in the next frame. */
export function focusLastEditor(now = false, container: ParentNode | string = document): boolean {
  if (!now) {
    requestAnimationFrame(() => focusLastEditor(true, container))
    return false
  }
  const editors = resolve(container)?.querySelectorAll<HTMLElement>(
    '[data-slate-editor][contenteditable="true"]',
  )
  const editor = [...(editors ?? [])].findLast(hasBox)
  if (editor) focusText(editor)
  return editor !== undefined
}

/** Focuses the editor of a dialog that is just opening: its editor may come some frames later. */
export function focusOverlayEditor(tries = 6, selector = '[data-overlay-only-content-body]'): number {
  if (focusLastEditor(true, selector) || tries <= 0) return 0
  return requestAnimationFrame(() => focusOverlayEditor(tries - 1, selector))
}

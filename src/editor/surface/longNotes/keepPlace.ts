import type { SlateEditor } from 'platejs'
import { scrollRegionOf } from '../scrollRegion.ts'

/**
 * Inserts blocks out of view, and keeps the text in view where it is. Browsers don't do that reliably, and the caret would
 * leave the window.
 */
export function keepPlace(editor: SlateEditor, insert: () => void) {
  const region = scrollRegionOf(editor)
  const seen = region && findSeen(region)
  const top = seen?.getBoundingClientRect().top ?? 0
  insert()
  if (region && seen?.isConnected) region.scrollTop += seen.getBoundingClientRect().top - top
}

/** The line with the caret, or else one in the middle of what is visible. */
function findSeen(region: HTMLElement): Element | null | undefined {
  const { left, top, bottom, width, height } = region.getBoundingClientRect()
  const caret = window.getSelection()?.focusNode?.parentElement
  const place = caret && region.contains(caret) && caret.getBoundingClientRect()
  if (place && place.bottom > top && place.top < bottom) return caret
  const middle = document.elementsFromPoint(left + width / 2, top + height / 2)
  return middle.find((element) => region.contains(element))?.closest('[data-block-id]')
}

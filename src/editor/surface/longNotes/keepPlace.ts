import type { SlateEditor } from 'platejs'
import { scrollRegionOf } from '../scrollRegion.ts'

/**
 * Inserts blocks before the one at an index, and keeps the text in view where it is. Browsers don't do that reliably, and
 * the caret would leave the window.
 */
export function keepPlace(editor: SlateEditor, index: number, insert: () => void) {
  const region = scrollRegionOf(editor)
  const next = editor.children[index]
  const element = next && editor.api.toDOMNode(next)
  const seen = region && element && (findSeen(region, element) ?? element)
  const top = seen?.getBoundingClientRect().top ?? 0
  insert()
  // Who reads the beginning stays there while a table of contents grows.
  if (region?.scrollTop === 0) return
  // Measuring may already make the browser scroll: a `scrollTop` from before that would undo it.
  if (seen?.isConnected) region?.scrollBy(0, seen.getBoundingClientRect().top - top)
}

/** What is in the middle of the visible part, unless it contains `next` too and would not move with the text. */
function findSeen(region: HTMLElement, next: HTMLElement): Element | undefined {
  const { left, top, width, height } = region.getBoundingClientRect()
  return document
    .elementsFromPoint(left + width / 2, top + height / 2)
    .find((element) => region.contains(element) && !element.contains(next))
}

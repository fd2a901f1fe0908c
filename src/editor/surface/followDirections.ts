import type { SlateEditor } from 'platejs'
import { blockDirections } from '../document/blockDirections.ts'
import { watchEditor } from './selectionState.ts'

/**
 * Turns the blocks whose direction follows from another one: the first word of a list turns all of its items, which
 * are not rendered again. Returns a cleanup function.
 */
export function followDirections(editor: SlateEditor): () => void {
  let shown = blockDirections(editor.children)
  return watchEditor(editor, () => {
    const next = blockDirections(editor.children)
    if (next === shown) return
    for (const [block, direction] of next) {
      if (!shown.has(block) || shown.get(block) === direction) continue
      const element = editor.api.toDOMNode(block)?.closest<HTMLElement>('[data-block-id]')
      if (element) element.dir = direction ?? ''
    }
    shown = next
  })
}

import type { PlateEditor } from 'platejs/react'
import { useEffect, useState } from 'react'
import { watchEditor } from '../surface/selectionState.ts'
import type { BlockItems } from './blockDiscussionIndex.ts'

/** The distance of some blocks from the top of the editor. Blocks that are not laid out, far out of view, have none. */
export function useBlockPositions(editor: PlateEditor, items: BlockItems[]): Map<number, number> {
  const [positions, setPositions] = useState(new Map<number, number>())
  useEffect(() => {
    const surface = editor.api.toDOMNode(editor)
    const frame = surface?.parentElement
    if (!surface || !frame || items.length === 0) return
    const measure = () => {
      request = 0
      const top = frame.getBoundingClientRect().top - frame.scrollTop
      const next = new Map<number, number>()
      for (const { block } of items) {
        const node = editor.children[block]
        const element = node && editor.api.toDOMNode(node)
        if (element?.checkVisibility({ contentVisibilityAuto: true })) {
          next.set(block, Math.round(element.getBoundingClientRect().top - top))
        }
      }
      setPositions((last) => (isSame(last, next) ? last : next))
    }
    let request = requestAnimationFrame(measure)
    const schedule = () => {
      if (request === 0) request = requestAnimationFrame(measure)
    }
    const sizes = new ResizeObserver(schedule)
    sizes.observe(surface)
    const stopWatching = watchEditor(editor, schedule)
    // Scrolling lays out more blocks.
    surface.addEventListener('contentvisibilityautostatechange', schedule, true)
    return () => {
      cancelAnimationFrame(request)
      sizes.disconnect()
      stopWatching()
      surface.removeEventListener('contentvisibilityautostatechange', schedule, true)
    }
  }, [editor, items])
  return positions
}

const isSame = (one: Map<number, number>, other: Map<number, number>) =>
  one.size === other.size && [...one].every(([block, top]) => other.get(block) === top)

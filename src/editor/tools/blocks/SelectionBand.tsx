import { useEditorRef } from 'platejs/react'
import { useEffect, useRef } from 'react'
import { selectBlocks, selectedIds } from '../../surface/blockSelection.ts'
import { focusBlockSelection } from './focusBlockSelection.ts'

/** How far the pointer moves before a press beside the text becomes a selection. */
const threshold = 6

/** Selects the blocks that a rectangle touches. It can be drawn from the space beside the text. */
export function SelectionBand() {
  const editor = useEditorRef()
  const band = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const surface = editor.api.toDOMNode(editor)
    const container = surface?.closest<HTMLElement>('.note-editor')
    const { current } = band
    if (!surface || !container || !current) return
    const controller = new AbortController()
    // In a small composer, the handles take the space left of the text, and what is right of it belongs to the frame.
    const frame = container.closest<HTMLElement>('[data-editor-surface]') ?? container
    frame.addEventListener(
      'pointerdown',
      (press) => {
        const { target } = press
        const isBeside = target instanceof Element && target !== surface && target.contains(surface)
        if (!isBeside || press.button !== 0 || press.pointerType !== 'mouse') return
        const gesture = new AbortController()
        const options = { signal: AbortSignal.any([gesture.signal, controller.signal]) }
        const before = press.shiftKey ? [...selectedIds(editor)] : []
        const origin = container.getBoundingClientRect()
        // The text scrolls under the pointer, and the start scrolls with it.
        const start = { x: press.clientX - origin.left, y: press.clientY - origin.top }
        let isDrawing = false
        window.addEventListener(
          'pointermove',
          ({ clientX, clientY }) => {
            const { left, top } = container.getBoundingClientRect()
            const [x, y] = [start.x + left, start.y + top]
            if (!isDrawing && Math.hypot(clientX - x, clientY - y) < threshold) return
            isDrawing = true
            container.dataset.selectingBlocks = ''
            window.getSelection()?.removeAllRanges()
            const box = new DOMRect(
              Math.min(x, clientX),
              Math.min(y, clientY),
              Math.abs(clientX - x),
              Math.abs(clientY - y),
            )
            current.hidden = false
            current.style.translate = `${box.left - left}px ${box.top - top + container.scrollTop}px`
            current.style.width = `${box.width}px`
            current.style.height = `${box.height}px`
            selectBlocks(editor, [...before, ...touchedBlocks(surface, box)])
          },
          options,
        )
        const end = () => {
          gesture.abort()
          current.hidden = true
          delete container.dataset.selectingBlocks
          if (isDrawing) focusBlockSelection(editor)
        }
        window.addEventListener('pointerup', end, options)
        window.addEventListener('pointercancel', end, options)
      },
      { signal: controller.signal },
    )
    return () => controller.abort()
  }, [editor])
  return <div ref={band} hidden className="selection-band" />
}

/** The ids of the blocks in a box. Chunks outside of it are not searched: measuring a block out of view lays it out. */
function touchedBlocks(surface: HTMLElement, box: DOMRect): string[] {
  return [...surface.children].flatMap((child) => {
    const { left, right, top, bottom } = child.getBoundingClientRect()
    const isTouched = left < box.right && right > box.left && top < box.bottom && bottom > box.top
    if (!isTouched || !(child instanceof HTMLElement)) return []
    if (child.dataset.blockId) return [child.dataset.blockId]
    return child.dataset.slateChunk ? touchedBlocks(child, box) : []
  })
}

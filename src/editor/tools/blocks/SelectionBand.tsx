import { useEditorRef } from 'platejs/react'
import { useEffect, useState } from 'react'
import { drawRectangle, type Rectangle } from '../../../ui/gestures/drawRectangle.ts'
import { SelectionRectangle } from '../../../ui/gestures/SelectionRectangle.tsx'
import { selectBlocks, selectedIds } from '../../surface/blockSelection.ts'
import { scrollerOf } from './blockElements.ts'
import { focusBlockSelection } from './focusBlockSelection.ts'

/** Selects the blocks that a rectangle touches. It can be drawn from the space beside the text. */
export function SelectionBand() {
  const editor = useEditorRef()
  const [rectangle, setRectangle] = useState<Rectangle>()
  useEffect(() => {
    const surface = editor.api.toDOMNode(editor)
    const container = surface?.closest<HTMLElement>('.note-editor')
    if (!surface || !container) return
    let stop = () => {}

    function begin(press: PointerEvent) {
      const { target } = press
      const isBeside = target instanceof Element && target !== surface && target.contains(surface ?? null)
      if (!isBeside || press.button !== 0 || press.pointerType !== 'mouse' || !surface || !container) return
      const before = press.shiftKey ? [...selectedIds(editor)] : []
      const stopDrawing = drawRectangle(press, {
        surface: container,
        scroller: scrollerOf(surface),
        onChange(next, box) {
          container.dataset.selectingBlocks = ''
          setRectangle(next)
          selectBlocks(editor, [...before, ...touchedBlocks(surface, box)])
        },
        onEnd(end) {
          stop()
          if (end !== 'click') focusBlockSelection(editor)
        },
      })
      stop = () => {
        stopDrawing()
        delete container.dataset.selectingBlocks
        setRectangle(undefined)
      }
    }

    // In a small composer, the handles take the space left of the text, and what is right of it belongs to the frame.
    const frame = container.closest<HTMLElement>('[data-editor-surface]') ?? container
    frame.addEventListener('pointerdown', begin)
    return () => {
      frame.removeEventListener('pointerdown', begin)
      stop()
    }
  }, [editor])
  return <SelectionRectangle at={rectangle} />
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

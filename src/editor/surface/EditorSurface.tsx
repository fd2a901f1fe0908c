import type { RenderChunkProps } from 'platejs'
import { PlateContent, useEditorRef } from 'platejs/react'
import { type ComponentProps, cloneElement, useMemo } from 'react'
import { drawElement } from './drawElement.tsx'
import { drawSelectionEnds } from './drawSelectionEnds.ts'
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
    }),
    [editor],
  )
  return (
    <PlateContent {...props} ref={prepare} renderEditable={(editable) => cloneElement(editable, drawing)} />
  )
}

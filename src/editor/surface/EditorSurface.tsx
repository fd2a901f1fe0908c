import type { RenderChunkProps } from 'platejs'
import { PlateContent, useEditorRef } from 'platejs/react'
import { type ComponentProps, type CSSProperties, cloneElement, useMemo } from 'react'
import { drawElement } from './drawElement.tsx'
import { drawLeaf, drawText } from './drawText.tsx'

/** Blocks out of sight are neither laid out nor painted. The guessed height keeps the scroll bar steady. */
const chunkStyle: CSSProperties = { contentVisibility: 'auto', containIntrinsicHeight: 'auto 340px' }

const drawChunk = ({ attributes, children, lowest }: RenderChunkProps) =>
  lowest ? (
    <div {...attributes} style={chunkStyle}>
      {children}
    </div>
  ) : (
    children
  )

/**
 * React remembers the selection before every commit by walking through the whole focused element whose
 * `contentEditable` is "true". The editor restores its selection itself, and the walk takes 5 ms in a long note.
 */
function spareSelectionWalk(element: HTMLElement | null) {
  if (!element) return
  Object.defineProperty(element, 'contentEditable', {
    configurable: true,
    get: () => 'inherit',
    set: (value) => element.setAttribute('contenteditable', value),
  })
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
    <PlateContent
      {...props}
      ref={spareSelectionWalk}
      renderEditable={(editable) => cloneElement(editable, drawing)}
    />
  )
}

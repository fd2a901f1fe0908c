import { RangeApi } from 'platejs'
import { useEditorRef, usePluginOption } from 'platejs/react'
import { useLayoutEffect, useState } from 'react'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'

interface Box {
  left: number
  top: number
  width: number
  height: number
}

interface OverlayCursorProps {
  id: string
  /** Relative to the editor. */
  selectionRects: readonly Box[]
  /** Without a selection. */
  caretPosition?: Box | undefined
}

/** Shows a selection or a caret, over the text. */
const OverlayCursor = ({ id, selectionRects, caretPosition }: OverlayCursorProps) => (
  <div className="overlay-cursor" data-cursor={id} aria-hidden="true" contentEditable={false}>
    {selectionRects.map((box) => (
      <span key={`${box.left} ${box.top}`} className="overlay-selection" style={box} />
    ))}
    {caretPosition && <span className="overlay-caret" style={caretPosition} />}
  </div>
)

/** The selection, which browsers stop showing while the prompt has the focus. */
export function SelectionCursor() {
  const editor = useEditorRef()
  const isOpen = usePluginOption(AiChatPlugin, 'open')
  const chat = usePluginOption(AiChatPlugin, 'chat')
  const isAsking = isOpen && chat.messages.length === 0
  const [boxes, setBoxes] = useState<Box[]>([])
  useLayoutEffect(() => {
    const surface = editor.api.toDOMNode(editor)
    const { selection } = editor
    const range = isAsking && selection && editor.api.toDOMRange(selection)
    const origin = surface?.parentElement?.getBoundingClientRect()
    const scrolled = surface?.parentElement?.scrollTop ?? 0
    setBoxes(
      range && origin
        ? Array.from(range.getClientRects(), ({ left, top, width, height }) => ({
            left: left - origin.left,
            top: top - origin.top + scrolled,
            width,
            height,
          }))
        : [],
    )
  }, [editor, isAsking])
  const isCaret = !editor.selection || RangeApi.isCollapsed(editor.selection)
  if (boxes.length === 0) return null
  return (
    <OverlayCursor
      id="selection"
      selectionRects={isCaret ? [] : boxes}
      caretPosition={isCaret ? boxes[0] : undefined}
    />
  )
}

import type { PlateEditor } from 'platejs/react'
import { useEffect, useEffectEvent } from 'react'

/** Opens the selected void element with Enter, which cannot split it. */
export function useEnterKey(editor: PlateEditor, isSelected: boolean, open: () => void) {
  const handleKeyDown = useEffectEvent((event: KeyboardEvent) => {
    const { key, target, shiftKey, altKey, ctrlKey, metaKey } = event
    if (key !== 'Enter' || target !== event.currentTarget) return
    if (shiftKey || altKey || ctrlKey || metaKey || !editor.api.isCollapsed()) return
    event.preventDefault()
    event.stopPropagation()
    open()
  })
  useEffect(() => {
    if (!isSelected) return
    const surface = editor.api.toDOMNode(editor)
    const listener = (event: KeyboardEvent) => handleKeyDown(event)
    surface?.addEventListener('keydown', listener)
    return () => surface?.removeEventListener('keydown', listener)
  }, [editor, isSelected])
}

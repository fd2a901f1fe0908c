import type { PlateEditor } from 'platejs/react'
import { useEffect, useEffectEvent } from 'react'

/** Handles a key while a void element is selected, such as Enter, which cannot split it but opens it. */
export function useSelectedKey(
  editor: PlateEditor,
  isSelected: boolean,
  key: 'Enter' | 'ArrowDown',
  onPress: () => void,
) {
  const handleKeyDown = useEffectEvent((event: KeyboardEvent) => {
    const { target, shiftKey, altKey, ctrlKey, metaKey } = event
    if (event.key !== key || target !== event.currentTarget) return
    if (shiftKey || altKey || ctrlKey || metaKey || !editor.api.isCollapsed()) return
    event.preventDefault()
    event.stopPropagation()
    onPress()
  })
  useEffect(() => {
    if (!isSelected) return
    const surface = editor.api.toDOMNode(editor)
    const listener = (event: KeyboardEvent) => handleKeyDown(event)
    surface?.addEventListener('keydown', listener)
    return () => surface?.removeEventListener('keydown', listener)
  }, [editor, isSelected])
}

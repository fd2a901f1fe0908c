import { useEditorRef } from 'platejs/react'
import { useLayoutEffect, useRef } from 'react'
import { focusNow } from '../surface/renderNow.tsx'

/**
 * Returns the focus to the text when an element unmounts with the focus inside: what is typed next would be lost. The result
 * is the ref for that element.
 */
export function useFocusReturn<Element extends HTMLElement>() {
  const editor = useEditorRef()
  const element = useRef<Element>(null)
  useLayoutEffect(
    () => () => {
      if (!element.current?.contains(document.activeElement)) return
      // After this commit: the editor can't render during it.
      queueMicrotask(() => {
        if (editor.api.toDOMNode(editor)?.isConnected) focusNow(editor)
      })
    },
    [editor],
  )
  return element
}

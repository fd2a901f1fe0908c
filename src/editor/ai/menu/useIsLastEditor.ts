import { useEditorRef } from 'platejs/react'
import { useEffect, useState } from 'react'

/** Whether no other editor on the page had the focus since. */
export function useIsLastEditor(): boolean {
  const editor = useEditorRef()
  const [isLast, setLast] = useState(true)
  useEffect(() => {
    const update = ({ target }: FocusEvent) => {
      const surface = target instanceof Element && target.closest('[data-slate-editor]')
      // The field of a menu in the text counts as an editor of its own.
      if (surface) setLast(editor.api.toDOMNode(editor)?.contains(surface) === true)
    }
    document.addEventListener('focusin', update)
    return () => document.removeEventListener('focusin', update)
  }, [editor])
  return isLast
}

import { useEditorRef, useEditorVersion } from 'platejs/react'
import { unreadTexts } from './unreadTexts.ts'

/** About how much of the page a character takes. */
const height = 0.5

/** Keeps the place of what is not read yet, so that the scroll bar tells the length of the whole note. */
export function UnreadSpace() {
  const editor = useEditorRef()
  useEditorVersion()
  const text = unreadTexts.get(editor)
  const next = text && editor.children[text.index]
  if (!text?.length || !next) return null
  return (
    <style>{`[data-block-id="${CSS.escape(String(next.id))}"]{margin-top:${Math.round(text.length * height)}px}`}</style>
  )
}

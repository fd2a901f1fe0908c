import type { SlateEditor } from 'platejs'
import { catchUpSelection } from './surface/catchUpSelection.ts'

/** Gives a letter that is typed while a tag is selected a place behind it. The browser would drop it. */
export function leaveTag(editor: SlateEditor) {
  const selection = window.getSelection()
  if (!selection?.isCollapsed || !selection.anchorNode?.parentElement?.closest('.quenzo-tag')) return
  catchUpSelection(editor)
  const [, path] = editor.api.above({ match: { type: 'mention' } }) ?? []
  const behind = path && editor.api.after(path)
  if (!behind) return
  editor.tf.select(behind)
  const place = editor.api.toDOMPoint(behind)
  if (place) selection.collapse(...place)
}

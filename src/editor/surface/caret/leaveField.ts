import { type Path, PathApi } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { focusNow } from '../renderNow.tsx'
import { moveCaretBehind } from './moveCaretBehindVoid.ts'

/** Moves the focus from a form field inside a block to the block itself, or to the text behind it. */
export function leaveField(editor: PlateEditor, path: Path | null | undefined, to: 'block' | 'next') {
  if (!path) return
  const next = to === 'next' && editor.api.start(PathApi.next(path))
  if (to === 'block' || next) editor.tf.select(next || path)
  else moveCaretBehind(editor, path)
  focusNow(editor)
}

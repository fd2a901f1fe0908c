import { CalloutPlugin } from '@platejs/callout/react'
import type { SlateEditor } from 'platejs'
import { frameTypes } from '../../document/blockKinds.ts'
import { CalloutElement } from './CalloutElement.tsx'

export const CalloutKit = [
  CalloutPlugin.withComponent(CalloutElement).overrideEditor(({ editor, tf: { insertBreak } }) => ({
    transforms: {
      insertBreak: () => {
        if (!leaveFrame(editor)) insertBreak()
      },
    },
  })),
]

/**
 * Moves the caret's line out of a callout, a footnote or their like, if it is the last one and empty. A callout without
 * other lines becomes a paragraph.
 */
function leaveFrame(editor: SlateEditor): boolean {
  const [line, path] = editor.api.block() ?? []
  const [frame] = (path && editor.api.parent(path)) ?? []
  if (!path || !frame || ![...frameTypes, 'footnoteDefinition'].includes(String(frame.type))) return false
  if (line?.type !== 'p' || line.listStyleType) return false
  // The number in the text needs its footnote.
  if (frame.type === 'footnoteDefinition' && frame.children.length === 1) return false
  const isLast = path.at(-1) === frame.children.length - 1
  if (!isLast || !editor.api.isCollapsed() || !editor.api.isEmpty(path)) return false
  editor.tf.liftNodes({ at: path })
  return true
}

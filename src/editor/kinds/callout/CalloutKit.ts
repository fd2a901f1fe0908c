import { CalloutPlugin } from '@platejs/callout/react'
import type { SlateEditor } from 'platejs'
import { CalloutElement } from './CalloutElement.tsx'

export const CalloutKit = [
  CalloutPlugin.withComponent(CalloutElement).overrideEditor(({ editor, tf: { insertBreak } }) => ({
    transforms: {
      insertBreak: () => {
        if (!leaveCallout(editor)) insertBreak()
      },
    },
  })),
]

/** Moves the caret's line out of a callout, if it is the last one and empty. An empty callout becomes a paragraph. */
function leaveCallout(editor: SlateEditor): boolean {
  const [line, path] = editor.api.block() ?? []
  const [callout, at] = (path && editor.api.parent(path)) ?? []
  if (!path || !at || callout?.type !== 'callout' || line?.type !== 'p' || line.listStyleType) return false
  const isLast = path.at(-1) === callout.children.length - 1
  if (!isLast || !editor.api.isCollapsed() || !editor.api.isEmpty(path)) return false
  editor.tf.liftNodes({ at: path })
  return true
}

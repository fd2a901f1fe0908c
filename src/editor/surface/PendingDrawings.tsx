import type { SlateEditor } from 'platejs'
import { useLayoutEffect, useReducer } from 'react'
import { flushSync } from 'react-dom'

const prompts = new WeakMap<SlateEditor, () => void>()

/** Draws nothing itself. Any change that has to be drawn at once takes along all that waits. */
export function PendingDrawings({ editor }: { editor: SlateEditor }) {
  const [, prompt] = useReducer((count: number) => count + 1, 0)
  useLayoutEffect(() => {
    prompts.set(editor, prompt)
  }, [editor])
  return null
}

/**
 * Draws what has changed and waits for its turn. Each drawing puts the caret where the editor last knew it; after
 * a key has moved it, that would take the move back.
 */
export const drawPending = (editor: SlateEditor) => flushSync(() => prompts.get(editor)?.())

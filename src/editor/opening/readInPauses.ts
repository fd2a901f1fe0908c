import type { SlateEditor } from 'platejs'
import { later } from '../../platform/later.ts'
import { catchUpSelection } from '../surface/catchUpSelection.ts'
import { readNow, unreadTexts } from './unreadTexts.ts'

/** After a key or a press the next one usually follows soon, and must not wait. */
const restAfterInput = 250

const idle = () =>
  new Promise<void>((resolve) => {
    // Safari has no idle callbacks.
    if (typeof requestIdleCallback === 'function') requestIdleCallback(() => resolve(), { timeout: 100 })
    else setTimeout(resolve, 30)
  })

/** Reads the rest of a note while nobody needs the browser. Answers how to stop. */
export function readInPauses(editor: SlateEditor): () => void {
  let isStopped = false
  let lastInput = 0
  const rememberInput = () => {
    lastInput = performance.now()
  }
  const inputs = ['keydown', 'pointerdown', 'wheel', 'touchmove']
  for (const input of inputs) window.addEventListener(input, rememberInput, { capture: true, passive: true })

  const read = async () => {
    while (!isStopped && (unreadTexts.get(editor)?.length ?? 0) > 0) {
      await idle()
      const rest = lastInput + restAfterInput - performance.now()
      if (rest > 0 || editor.api.isComposing()) await later(rest)
      else if (!isStopped) {
        // Drawing puts the selection where the editor last knew it, and would undo one that was just made from a menu.
        catchUpSelection(editor)
        readNow(editor, (text) => text.readPart())
      }
    }
    stop()
  }
  const stop = () => {
    isStopped = true
    for (const input of inputs) window.removeEventListener(input, rememberInput, { capture: true })
  }
  read()
  return stop
}

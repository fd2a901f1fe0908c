import type { Descendant, SlateEditor } from 'platejs'
import { sleep } from '../../../platform/sleep.ts'
import { syncSelection } from '../caret/syncSelection.ts'
import { parseNow, unparsedTexts } from './UnparsedText.ts'

/** Milliseconds without input before parsing goes on, since the next key or press usually follows soon. */
const inputPause = 250

/** Parses the rest of a note while the main thread is idle, and hands over the new blocks. Returns a cleanup function. */
export function parseWhenIdle(editor: SlateEditor, onParsed: (blocks: Descendant[]) => void): () => void {
  let isStopped = false
  let lastInput = 0
  const rememberInput = () => {
    lastInput = performance.now()
  }
  const inputs = ['keydown', 'pointerdown', 'wheel', 'touchmove']
  for (const input of inputs) window.addEventListener(input, rememberInput, { capture: true, passive: true })

  const parse = async () => {
    while (!isStopped && (unparsedTexts.get(editor)?.length ?? 0) > 0) {
      await idle()
      const rest = lastInput + inputPause - performance.now()
      if (rest > 0 || editor.api.isComposing()) await sleep(rest)
      else if (!isStopped) {
        // Rendering restores the editor's selection, which may not include one just made from the browser's menu.
        syncSelection(editor)
        const { length } = editor.children
        parseNow(editor, (text) => text.parseTowards(editor.selection?.focus.path[0] ?? 0))
        const added = editor.children.length - length
        const index = unparsedTexts.get(editor)?.index ?? 0
        onParsed(editor.children.slice(Math.max(0, index - added), index + added))
      }
    }
    stop()
  }
  const stop = () => {
    isStopped = true
    for (const input of inputs) window.removeEventListener(input, rememberInput, { capture: true })
  }
  parse()
  return stop
}

const idle = () =>
  new Promise<void>((resolve) => {
    // Safari has no `requestIdleCallback`.
    if (typeof requestIdleCallback === 'function') requestIdleCallback(() => resolve(), { timeout: 100 })
    else setTimeout(resolve, 30)
  })

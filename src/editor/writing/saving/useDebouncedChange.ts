import { NodeApi } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { useEffect, useEffectEvent, useRef } from 'react'
import { event } from '../../../transport/event.ts'
import { applyHeadingShortcut } from '../../surface/keyboard/headingShortcut.ts'
import { draftMarkdown } from './editorMarkdown.ts'
import { suggestedDocument } from './suggestedDocument.ts'

/**
 * Receives the Markdown with all suggestions accepted, and beside it the document with those that are open. `blankAtEnd` is no
 * part of a note, but of a draft: the next word would stick to the last one.
 */
export type OnChange = (markdown: string, suggested?: string, blankAtEnd?: string) => void

/** Milliseconds after the last key. */
const delay = 200

/** Milliseconds after the first key since the last report. A crash takes what is typed without a pause meanwhile. */
const longestDelay = 2000

/**
 * Calls `onChange` with the note's Markdown: debounced, and at the latest when the editor unmounts, the page is hidden or
 * the note is replaced.
 * Returns the function to call at each change.
 */
export function useDebouncedChange(editor: PlateEditor, content: string, onChange?: OnChange): () => void {
  const last = useRef(content)
  const pending = useRef<{ timer: number; latest: number; onChange?: OnChange }>(undefined)

  const report = () => {
    const { onChange } = pending.current ?? {}
    pending.current = undefined
    last.current = draftMarkdown(editor, last.current)
    const line = editor.children.at(-1)
    const blankAtEnd = line?.type === 'p' && /\S\s$/.test(NodeApi.string(line)) ? ' ' : ''
    onChange?.(last.current, suggestedDocument(editor), blankAtEnd)
  }

  const schedule = (onChange?: OnChange) => {
    const { timer: former, latest = Date.now() + longestDelay } = pending.current ?? {}
    // Not put off any more: on a slow device, the next key would always come first.
    if (former && Date.now() + delay > latest) return
    window.clearTimeout(former)
    pending.current = { timer: window.setTimeout(report, delay), latest, onChange }
  }

  const flush = useEffectEvent(() => {
    if (!pending.current) return
    window.clearTimeout(pending.current.timer)
    report()
  })
  useEffect(() => {
    // The page may be closed right after the last key.
    const listener = () => flush()
    document.addEventListener('visibilitychange', listener)
    event.on('editor:flush', listener)
    return () => {
      document.removeEventListener('visibilitychange', listener)
      event.off('editor:flush', listener)
      flush()
    }
  }, [])

  return () => {
    applyHeadingShortcut(editor)
    schedule(onChange)
  }
}

import type { PlateEditor } from 'platejs/react'
import { useEffect, useEffectEvent, useRef } from 'react'
import { applyHeadingShortcut } from './applyHeadingShortcut.ts'
import { editorMarkdown } from './editorMarkdown.ts'
import { unreadTexts } from './opening/unreadTexts.ts'

type OnChange = (markdown: string) => void

const pause = 200

/** Reports the note as Markdown when its writer pauses, and at the latest when the editor or the page goes away. */
export function useChangeReports(editor: PlateEditor, content: string, onChange?: OnChange): () => void {
  const last = useRef(content)
  const pending = useRef<{ timer: number; onChange?: OnChange }>(undefined)

  const report = () => {
    const { onChange } = pending.current ?? {}
    pending.current = undefined
    last.current = editorMarkdown(editor, last.current)
    onChange?.(last.current)
  }

  const schedule = (onChange?: OnChange) => {
    window.clearTimeout(pending.current?.timer)
    const reportWhole = () => {
      // What is not read yet comes within a second. Fetching it now would stop the next keys.
      if (unreadTexts.get(editor)?.length) schedule(onChange)
      else report()
    }
    pending.current = { timer: window.setTimeout(reportWhole, pause), onChange }
  }

  const flush = useEffectEvent(() => {
    if (!pending.current) return
    window.clearTimeout(pending.current.timer)
    report()
  })
  useEffect(() => {
    // Whoever closes the page right after typing gives it no time for a pause.
    const leave = () => flush()
    document.addEventListener('visibilitychange', leave)
    return () => {
      document.removeEventListener('visibilitychange', leave)
      flush()
    }
  }, [])

  return () => {
    applyHeadingShortcut(editor)
    schedule(onChange)
  }
}

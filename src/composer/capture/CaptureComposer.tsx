import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { QuenzoEditor } from '../../screens/editorPreload.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { newNoteDraft } from '../drafts/newNoteDraft.ts'
import type { QuenzoEditorProps } from '../QuenzoEditorProps.ts'
import { StandInField } from './StandInField.tsx'

/** The composer of new notes. A plain textarea stands in for the editor until its code is loaded. */
export function CaptureComposer({ autoFocus = false, ...frameProps }: Omit<QuenzoEditorProps, 'mode'>) {
  const isFeedReady = useFeedReady()
  const field = useRef<HTMLTextAreaElement>(null)
  const [isFocused, setFocused] = useState(false)
  const isLoaded = useEditorCode(isFeedReady, isFocused)
  /** Replacing the textarea would abort the composition of an input method. */
  const [isComposing, setComposing] = useState(false)
  const [handover, setHandover] = useState<Handover | undefined>(() =>
    QuenzoEditor.isLoaded() ? { autoFocus } : undefined,
  )

  useEffect(() => {
    if (!isLoaded || isComposing) return
    // In a task of its own: a key event that is being dispatched would be lost with the textarea.
    const timer = setTimeout(() => {
      const { current } = field
      if (!current) return
      const { value, selectionStart } = current
      const text = newNoteDraft.read()
      const caret =
        document.activeElement === current ? placeWithSigns(selectionStart, value, text) : undefined
      flushSync(() => setHandover({ caret }))
    })
    return () => clearTimeout(timer)
  }, [isLoaded, isComposing])

  if (handover) return <QuenzoEditor mode="create" {...frameProps} {...handover} />
  const { isInDialog } = frameProps
  return (
    <div className="composer-place" data-mobile-editor-dialog={isInDialog || undefined}>
      <StandInField
        ref={field}
        isInDialog={isInDialog}
        takesFocus={autoFocus !== false}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        onCompositionStart={() => setComposing(true)}
        onCompositionEnd={() => setComposing(false)}
      />
    </div>
  )
}

/** Where a place in a text is once its signs have got backslashes. */
function placeWithSigns(place: number, typed: string, text: string): number {
  let added = 0
  for (let index = 0; index < place; index++) if (text[index + added] !== typed[index]) added++
  return place + added
}

interface Handover extends Pick<QuenzoEditorProps, 'autoFocus'> {
  caret?: number
}

/** Loads the editor's code. If it can't be loaded when somebody wants to write, a message says so. */
function useEditorCode(isNeeded: boolean, isWanted: boolean): boolean {
  const [isLoaded, setLoaded] = useState(false)
  useEffect(() => {
    if (isNeeded) void QuenzoEditor.whenLoaded().then(() => setLoaded(true))
  }, [isNeeded])
  useEffect(() => {
    if (!isNeeded || !isWanted) return
    QuenzoEditor.preload().then(
      () => setLoaded(true),
      () => RootStore.Get(ToastPlugin).notLoaded('editor-not-loaded'),
    )
  }, [isNeeded, isWanted])
  return isLoaded
}

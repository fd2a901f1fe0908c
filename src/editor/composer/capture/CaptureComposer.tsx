import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { QuenzoEditor } from '../../../screens/editorPreload.ts'
import { useFeedReady } from '../../../stores/notes/useFeedReady.ts'
import { newNoteDraft } from '../drafts/newNoteDraft.ts'
import type { QuenzoEditorProps } from '../QuenzoEditorProps.ts'
import { StandInField } from './StandInField.tsx'
import { useEditorCode } from './useEditorCode.ts'
import './capture.css'

/** Where people write new notes. A plain field takes their words until the editor is there. */
export function CaptureComposer({ autoFocus = false, ...place }: Omit<QuenzoEditorProps, 'mode'>) {
  const isFeedReady = useFeedReady()
  const field = useRef<HTMLTextAreaElement>(null)
  const { isLoaded, loadAgain } = useEditorCode(isFeedReady)
  /** An input method is in the middle of a word, which ends with its field. */
  const [isComposing, setComposing] = useState(false)
  const [handover, setHandover] = useState<{ caret?: number; autoFocus?: boolean } | undefined>(() =>
    QuenzoEditor.isLoaded() ? { autoFocus } : undefined,
  )

  useEffect(() => {
    if (!isLoaded || isComposing) return
    // Between two events: a letter on its way would be lost with the field.
    const timer = setTimeout(() => {
      const { current } = field
      if (!current) return
      newNoteDraft.keep(current.value)
      const caret = document.activeElement === current ? current.selectionStart : undefined
      flushSync(() => setHandover({ caret }))
    })
    return () => clearTimeout(timer)
  }, [isLoaded, isComposing])

  if (handover) return <QuenzoEditor mode="create" {...place} {...handover} />
  return (
    <StandInField
      ref={field}
      isInDialog={place.isInDialog}
      takesFocus={autoFocus}
      onFocus={loadAgain}
      onCompositionStart={() => setComposing(true)}
      onCompositionEnd={() => setComposing(false)}
    />
  )
}

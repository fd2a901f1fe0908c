import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { loadScreenCode } from '../../../shell/controls/loadScreenCode.ts'
import { QuenzoEditor } from '../../../startup/boot/editorPreload.ts'
import { useFeedReady } from '../../../startup/stores/notes/useFeedReady.ts'
import { StandInField } from './StandInField.tsx'
import './capture.css'

/** Where people write at the head of the feed. A plain field takes their words until the editor is there. */
export const CaptureComposer = observer(function CaptureComposer() {
  const isFeedReady = useFeedReady()
  const field = useRef<HTMLTextAreaElement>(null)
  const [isLoaded, setLoaded] = useState(false)
  const [hadFocus, setHadFocus] = useState(false)

  useEffect(() => {
    if (!isFeedReady) return
    let isShown = true
    loadScreenCode(QuenzoEditor.preload).then(() => {
      if (!isShown) return
      // At once: a key pressed between the two would be lost.
      flushSync(() => {
        setHadFocus(document.activeElement === field.current)
        setLoaded(true)
      })
    })
    return () => {
      isShown = false
    }
  }, [isFeedReady])

  return isLoaded ? <QuenzoEditor mode="create" autoFocus={hadFocus} /> : <StandInField ref={field} />
})

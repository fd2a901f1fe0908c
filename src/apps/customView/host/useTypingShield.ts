import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { isFormField } from '../../../editor/surface/keyboard/isFormField.ts'

/** Milliseconds in which the focus arrives that a key has moved, or that has left a removed field. */
const settling = 500

const isTextField = (target: EventTarget | null): target is HTMLElement =>
  target instanceof HTMLElement && (isFormField(target) || target.isContentEditable)

/**
 * Keeps what people type on the page from a view, which can take the focus at any time. While they type, a shield lies
 * over the view; as long as it does, the view can get the focus by Tab alone. Otherwise the text field gets it back.
 */
export function useTypingShield(frame: RefObject<HTMLIFrameElement | null>, onTheft: () => void) {
  const [isShielded, setShielded] = useState(false)
  /** Where people type. Undefined without a shield. */
  const guarded = useRef<HTMLElement>(undefined)

  function guard(field: HTMLElement | undefined) {
    guarded.current = field
    setShielded(field !== undefined)
  }

  const reportTheft = useEffectEvent(onTheft)
  const guardFrom = useEffectEvent(guard)

  useEffect(() => {
    let lastTab: KeyboardEvent | undefined
    // In a list, Tab indents and leaves the focus where it is.
    const hasTabbed = () =>
      lastTab && !lastTab.defaultPrevented && performance.now() - lastTab.timeStamp < settling
    const listening = new AbortController()
    const options = { signal: listening.signal, capture: true }

    const guardTarget = ({ target }: { target: EventTarget | null }) =>
      guardFrom(isTextField(target) ? target : undefined)

    guardTarget({ target: document.activeElement })
    document.addEventListener(
      'focusin',
      (event) => {
        lastTab = undefined
        guardTarget(event)
      },
      options,
    )
    document.addEventListener(
      'keydown',
      (event) => {
        if (event.key === 'Tab') lastTab = event
        // The pointer may have moved over the view since the last letter.
        else if (isTextField(event.target)) guardTarget(event)
      },
      options,
    )
    // A field that has closed needs no shield, but for a moment this looks like a theft.
    document.addEventListener(
      'focusout',
      () => setTimeout(() => document.activeElement === document.body && guardFrom(undefined), settling),
      options,
    )
    window.addEventListener(
      'blur',
      () => {
        const field = guarded.current
        if (!field || document.activeElement !== frame.current) return
        if (hasTabbed()) return guardFrom(undefined)
        reportTheft()
        // During the event, Chromium would go on sending keys to the frame.
        setTimeout(() => field.focus({ preventScroll: true }))
      },
      options,
    )
    return () => listening.abort()
  }, [frame])

  return { isShielded, lift: () => guard(undefined) }
}

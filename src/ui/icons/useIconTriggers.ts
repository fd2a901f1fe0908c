import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'

/** What people press or point at when they mean the icon in it. */
const controls = 'button, a, [role="button"], [role^="menuitem"], [role="tab"]'

export const inert = ':disabled, [aria-disabled="true"], [data-loading="true"]'

function useChange<Value>(value: Value, onChange: () => void) {
  const previous = useRef(value)
  const changed = useEffectEvent(onChange)
  useEffect(() => {
    if (previous.current === value) return
    previous.current = value
    changed()
  }, [value])
}

interface IconTriggers {
  icon: RefObject<HTMLElement | null>
  /** Which use of the icon's control plays it; none when something else does. */
  trigger: 'click' | 'hover' | 'none'
  /** The icon is a control of its own where no other surrounds it. */
  isControl: boolean
  active: boolean
  playSignal: number
  playOnInteraction: boolean
  play: () => void
}

export function useIconTriggers(triggers: IconTriggers) {
  const { icon, trigger, isControl, active, playSignal, playOnInteraction } = triggers
  const play = useEffectEvent(triggers.play)

  useEffect(() => {
    const control = icon.current?.closest(controls) ?? (isControl ? icon.current : null)
    if (trigger === 'none' || !control) return
    const listening = new AbortController()
    const use = () => {
      if (!control.matches(inert)) play()
    }
    for (const event of trigger === 'hover' ? ['mouseenter', 'focus'] : ['click']) {
      control.addEventListener(event, use, { signal: listening.signal })
    }
    return () => listening.abort()
  }, [icon, trigger, isControl])

  useChange(playSignal, () => {
    if (playSignal > 0) play()
  })
  useChange(active, () => {
    if (active && playOnInteraction) play()
  })
}

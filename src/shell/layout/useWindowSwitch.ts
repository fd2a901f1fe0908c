import { useEffect, useEffectEvent } from 'react'

/** Calls `change` with the boolean `detail` of a window event. */
export function useWindowSwitch(name: string, change: (isOn: boolean) => void) {
  const changed = useEffectEvent(change)
  useEffect(() => {
    const listen = (event: Event) => {
      if (event instanceof CustomEvent && typeof event.detail === 'boolean') changed(event.detail)
    }
    window.addEventListener(name, listen)
    return () => window.removeEventListener(name, listen)
  }, [name])
}

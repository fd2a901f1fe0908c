import { useEffect, useEffectEvent } from 'react'

/** Lets other code open and close something by an event of the window, whose detail says which. */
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

import { useEffect } from 'react'
import { createUnloadSwitch } from './askBeforeUnload.ts'

/** Makes the browser ask before the page is closed, for work that only this component has. */
export function useAskBeforeUnload(isNeeded: boolean) {
  useEffect(() => {
    if (!isNeeded) return
    const ask = createUnloadSwitch()
    ask(true)
    return () => ask(false)
  }, [isNeeded])
}

import { useEffect, useState } from 'react'

/** True once `isOn` has lasted this many milliseconds, so that no spinner flashes up for short waits. */
export function useDelayedFlag(isOn: boolean, delay: number): boolean {
  const [isDelayed, setDelayed] = useState(false)
  useEffect(() => {
    if (!isOn) return
    const timer = setTimeout(() => setDelayed(true), delay)
    return () => {
      clearTimeout(timer)
      setDelayed(false)
    }
  }, [isOn, delay])
  return isDelayed
}

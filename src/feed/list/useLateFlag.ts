import { useEffect, useState } from 'react'

/** True once something has lasted for a while. What is over sooner needs no sign that people must wait. */
export function useLateFlag(isOn: boolean, delay: number): boolean {
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    if (!isOn) return
    const timer = setTimeout(() => setLate(true), delay)
    return () => {
      clearTimeout(timer)
      setLate(false)
    }
  }, [isOn, delay])
  return isLate
}

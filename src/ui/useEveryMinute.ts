import { useEffect, useState } from 'react'

/** Re-renders the component each minute, for what changes with the clock while the page is open. */
export function useEveryMinute(isNeeded = true) {
  const [, setMinutes] = useState(0)
  useEffect(() => {
    if (!isNeeded) return
    const timer = setInterval(() => setMinutes((minutes) => minutes + 1), 60_000)
    return () => clearInterval(timer)
  }, [isNeeded])
}

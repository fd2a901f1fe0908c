import { useEffect, useEffectEvent, useState } from 'react'

/** Returns the value with at most one update per interval. */
export function useThrottledValue<Value>(value: Value, interval: number): Value {
  const [throttled, setThrottled] = useState(value)
  const update = useEffectEvent(() => setThrottled(value))
  const isBehind = throttled !== value
  useEffect(() => {
    if (!isBehind) return
    const timer = setTimeout(update, interval)
    return () => clearTimeout(timer)
  }, [isBehind, interval])
  return throttled
}

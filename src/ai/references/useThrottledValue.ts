import { useEffect, useEffectEvent, useState } from 'react'

/** The value as it is at the end of each interval in which it has changed. */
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

import { useEffect, useState } from 'react'

/** `useState` for the sidebar's dialogs: a phone that is turned gets another sidebar, which continues with the last value. */
export function useKept<Value>(kept: { last: Value }) {
  const [value, setValue] = useState(kept.last)
  useEffect(() => {
    kept.last = value
  }, [kept, value])
  return [value, setValue] as const
}

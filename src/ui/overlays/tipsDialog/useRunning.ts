import { useState } from 'react'

/** Runs an action that takes time, once: presses that come meanwhile do nothing. */
export function useRunning(action: () => Promise<void>): [isRunning: boolean, run: () => Promise<void>] {
  const [isRunning, setRunning] = useState(false)
  const run = async () => {
    if (isRunning) return
    setRunning(true)
    try {
      await action()
    } finally {
      setRunning(false)
    }
  }
  return [isRunning, run]
}

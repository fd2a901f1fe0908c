import { useState } from 'react'

/** Tracks an async action, and ignores calls while it is running. */
export function useAsyncAction(action: () => Promise<void>): [isRunning: boolean, run: () => Promise<void>] {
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

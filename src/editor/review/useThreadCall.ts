import { useState } from 'react'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { handleUnauthorized } from '../../stores/user/handleUnauthorized.ts'

export function showFailure(error: unknown) {
  if (!handleUnauthorized(error)) RootStore.Get(ToastPlugin).error(errorMessage(error))
}

/** Runs one call at a time, and says why if it fails. Resolves with whether it has succeeded. */
export function useThreadCall() {
  const [isRunning, setRunning] = useState(false)
  const run = async (call: () => Promise<unknown>): Promise<boolean> => {
    if (isRunning) return false
    setRunning(true)
    try {
      await call()
      return true
    } catch (error) {
      showFailure(error)
      return false
    } finally {
      setRunning(false)
    }
  }
  return { isRunning, run }
}

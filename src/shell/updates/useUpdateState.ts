import { useEffect, useState } from 'react'
import { getUpdateState, hasNativeUpdater, subscribeUpdateState } from './updateService.ts'
import type { UpdateState } from './updateState.ts'

/** What the application's updater has reported last. Undefined in browsers, and before the first report. */
export function useUpdateState(): UpdateState | undefined {
  const [state, setState] = useState<UpdateState>()
  useEffect(() => {
    if (!hasNativeUpdater()) return
    let isSuperseded = false
    const unsubscribe = subscribeUpdateState((pushed) => {
      isSuperseded = true
      setState(pushed)
    })
    getUpdateState().then(
      (answer) => !isSuperseded && setState(answer),
      () => {},
    )
    return () => {
      isSuperseded = true
      unsubscribe()
    }
  }, [])
  return state
}

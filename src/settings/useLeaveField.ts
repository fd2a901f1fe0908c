import { useEffect, useEffectEvent } from 'react'

/** Returns the `onBlur` of a field that saves on blur. Also saves on unmount, for which React sends no blur event. */
export function useLeaveField(save: () => void): () => void {
  const saveLast = useEffectEvent(save)
  useEffect(() => () => saveLast(), [])
  return save
}

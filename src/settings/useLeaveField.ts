import { useEffect, useEffectEvent } from 'react'

/**
 * Returns the `onBlur` of a field that is saved when people leave it. They also do so by closing the settings with Escape
 * or Back, where React unmounts the field without this event.
 */
export function useLeaveField(save: () => void): () => void {
  const saveLast = useEffectEvent(save)
  useEffect(() => () => saveLast(), [])
  return save
}

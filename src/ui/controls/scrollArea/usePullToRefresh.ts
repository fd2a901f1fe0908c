import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { watchPull } from './watchPull.ts'

export interface Pull {
  /** Pixels that the list is moved down. */
  distance: number
  state: 'idle' | 'pulling' | 'refreshing'
}

const idle: Pull = { distance: 0, state: 'idle' }

interface PullOptions {
  /** Without it there is nothing to pull. */
  onRefresh: (() => Promise<unknown>) | undefined
  /** Pixels from which on letting go refreshes. */
  threshold: number
  /** The greatest distance. */
  maximum: number
}

/** Lets people pull a list down at its top to load it anew. */
export function usePullToRefresh(
  area: RefObject<HTMLElement | null>,
  { onRefresh, threshold, maximum }: PullOptions,
): Pull {
  const [pull, setPull] = useState(idle)

  const pulled = useEffectEvent((distance: number) =>
    setPull(distance > 0 ? { distance: Math.min(distance, maximum), state: 'pulling' } : idle),
  )
  const released = useEffectEvent(async (distance: number) => {
    if (distance >= threshold) {
      setPull({ distance: Math.min(distance, maximum), state: 'refreshing' })
      try {
        await onRefresh?.()
      } catch (error) {
        console.error('Refresh failed:', error)
      }
    }
    setPull(idle)
  })

  const isListening = onRefresh !== undefined && pull.state !== 'refreshing'
  useEffect(() => {
    if (area.current && isListening) return watchPull(area.current, { pulled, released })
  }, [area, isListening])

  return pull
}

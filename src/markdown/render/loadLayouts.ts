import { useEffect, useState } from 'react'

type ApplyLayouts = (note: HTMLElement) => void

let loaded: ApplyLayouts | undefined

const mayHoldLayouts = (text: string) => text.includes('<!-- layout ')

/** What gives the blocks of such a text their looks, once it is there. */
export const layoutsFor = (text: string) => (mayHoldLayouts(text) ? loaded : undefined)

/** Loads that on demand: few notes need it, and every reader would wait for it. The component renders again then. */
export function useLayouts(text: string) {
  const [isLoaded, setLoaded] = useState(loaded !== undefined)
  const isNeeded = !isLoaded && mayHoldLayouts(text)
  useEffect(() => {
    if (!isNeeded) return
    let isMounted = true
    import('./applyLayouts.ts').then(
      ({ applyLayouts }) => {
        loaded = applyLayouts
        if (isMounted) setLoaded(true)
      },
      (error) => console.error('Loading the looks of blocks failed, they stay plain:', error),
    )
    return () => {
      isMounted = false
    }
  }, [isNeeded])
  return layoutsFor(text)
}

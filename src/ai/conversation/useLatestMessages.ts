import { useEffect } from 'react'
import type { AiStore } from '../../stores/ai/AiStore.ts'

/** Reads the open conversation again when the page becomes visible: people may have asked on their phone meanwhile. */
export function useLatestMessages(store: AiStore, isShown = true) {
  useEffect(() => {
    if (!isShown) return
    const readAgain = () => {
      if (document.visibilityState === 'visible') void store.readAgain()
    }
    document.addEventListener('visibilitychange', readAgain)
    return () => document.removeEventListener('visibilitychange', readAgain)
  }, [store, isShown])
}

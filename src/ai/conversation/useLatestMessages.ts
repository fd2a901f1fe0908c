import { useEffect } from 'react'
import type { AiStore } from '../../stores/ai/AiStore.ts'

/** Milliseconds between two looks at an answer that another window waits for. */
const interval = 2000

/**
 * Reads the open conversation again when the page becomes visible or the connection returns, as people may have asked on their
 * phone meanwhile, and while an answer is written without this page.
 */
export function useLatestMessages(store: AiStore, isShown = true) {
  const isAnsweredElsewhere = store.conversation?.isAnsweredElsewhere
  useEffect(() => {
    if (!isShown) return
    const readAgain = () => {
      if (document.visibilityState === 'visible') void store.readAgain()
    }
    document.addEventListener('visibilitychange', readAgain)
    window.addEventListener('online', readAgain)
    const timer = isAnsweredElsewhere ? setInterval(readAgain, interval) : undefined
    return () => {
      document.removeEventListener('visibilitychange', readAgain)
      window.removeEventListener('online', readAgain)
      clearInterval(timer)
    }
  }, [store, isShown, isAnsweredElsewhere])
}

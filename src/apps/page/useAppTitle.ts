import { useEffect } from 'react'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

/** Shows an App's name in the header while its page is open. */
export function useAppTitle(title: string) {
  useEffect(() => {
    const base = RootStore.Get(BaseStore)
    base.currentTitle = title
    return () => {
      // The next page may already have set its own title.
      if (base.currentTitle === title) base.currentTitle = ''
    }
  }, [title])
}

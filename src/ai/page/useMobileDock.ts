import { useEffect, useLayoutEffect, useState } from 'react'

interface Dock {
  /** The container for the composer in the bottom bar. */
  dock: HTMLElement | null
  /** The container above the bar, for attachments. */
  attachments: HTMLElement | null
}

const none: Dock = { dock: null, attachments: null }

/** Finds the composer's containers in the bottom bar of phones. Null if the user has hidden the bar. */
export function useMobileDock(isPhone: boolean): Dock {
  const [found, setFound] = useState(none)
  // A layout effect, or the composer would visibly jump into the bar.
  useLayoutEffect(() => {
    if (!isPhone) return
    const find = () => {
      const dock = document.querySelector<HTMLElement>('.bottom-bar[data-ai-active] [data-mobile-ai-dock]')
      const attachments = document.querySelector<HTMLElement>('[data-mobile-ai-attachment-layer]')
      setFound((before) =>
        before.dock === dock && before.attachments === attachments ? before : { dock, attachments },
      )
    }
    find()
    const watch = new MutationObserver(find)
    watch.observe(document.body, { childList: true, subtree: true, attributeFilter: ['data-ai-active'] })
    return () => {
      watch.disconnect()
      setFound(none)
    }
  }, [isPhone])

  const { dock } = found
  useEffect(() => {
    if (!dock) return
    dock.dataset.aiDockContent = 'mounted'
    return () => {
      delete dock.dataset.aiDockContent
    }
  }, [dock])
  return found
}

import { useEffect, useLayoutEffect, useState } from 'react'

interface Dock {
  /** The place for the composer in the bottom bar. */
  dock: HTMLElement | null
  /** The layer above the bar, for what goes along with a question. */
  attachments: HTMLElement | null
}

const none: Dock = { dock: null, attachments: null }

/** Finds the places for the composer in the bottom bar of phones, which people may switch off. */
export function useMobileDock(isPhone: boolean): Dock {
  const [found, setFound] = useState(none)
  // Before the first paint, as the composer would jump into the bar after it.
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

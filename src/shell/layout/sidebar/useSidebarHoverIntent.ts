import { type RefObject, useCallback, useEffect, useRef, useState } from 'react'
import { event } from '../../../transport/event.ts'

type Exit = Pick<PointerEvent, 'clientX' | 'clientY'>

/** To the left lies the window's edge, and what is beyond it: whoever goes there comes back. */
function leavesForPage({ clientX, clientY }: Exit, sidebar: Element) {
  const { top, right, bottom } = sidebar.getBoundingClientRect()
  return clientX >= right - 1 && clientY >= top && clientY <= bottom
}

/** Whether a collapsed sidebar shows itself. It stays a moment longer: a pointer may slip over its edge. */
export function useSidebarHoverIntent(sidebar: RefObject<HTMLElement | null>, delay = 120) {
  const [isHovering, setHovering] = useState(false)
  const hiding = useRef<ReturnType<typeof setTimeout>>(undefined)

  const reveal = useCallback(() => {
    clearTimeout(hiding.current)
    setHovering(true)
  }, [])
  useEffect(() => {
    event.on('sidebar:hover-reveal', reveal)
    return () => {
      event.off('sidebar:hover-reveal', reveal)
      clearTimeout(hiding.current)
    }
  }, [reveal])

  useEffect(() => {
    if (!isHovering) return
    // A finger never leaves, nor does the keyboard: they go on in the page.
    const goOn = ({ type, target }: Event) => {
      const isInPage = target instanceof Element && target.closest('#page-wrap')
      // The focus that has just revealed the sidebar comes by here too.
      if (isInPage && target.closest('[data-sidebar-reveal]')) return
      const isStillHere = type === 'focusin' && sidebar.current?.matches(':hover')
      if (isInPage && !isStillHere) setHovering(false)
    }
    document.addEventListener('pointerdown', goOn)
    document.addEventListener('focusin', goOn)
    return () => {
      document.removeEventListener('pointerdown', goOn)
      document.removeEventListener('focusin', goOn)
    }
  }, [isHovering, sidebar])

  return {
    isHovering,
    reveal,
    leave(exit: Exit) {
      if (!sidebar.current || !leavesForPage(exit, sidebar.current)) return
      hiding.current = setTimeout(() => setHovering(false), delay)
    },
  }
}

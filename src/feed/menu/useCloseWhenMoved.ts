import { useEffect } from 'react'
import { mediaQuery } from '../../platform/mediaQuery.ts'
import { wideScreen } from '../../platform/useMediaQuery.ts'
import { closeNoteMenu } from './noteMenu.ts'

/** Milliseconds. */
const delay = 200

/** The menu belongs to a point on the page, and goes when that moves away. On phones it stays while people scroll. */
export function useCloseWhenMoved(isOpen: boolean, menuId: string) {
  useEffect(() => {
    if (!isOpen) return
    let timer: ReturnType<typeof setTimeout> | undefined
    const moved = () => {
      timer ??= setTimeout(closeNoteMenu, delay)
    }
    const scrolled = ({ target }: Event) => {
      // In a low window the menu scrolls itself.
      const isOwn = target instanceof Element && target.closest(`#${menuId}`)
      if (!isOwn && mediaQuery(wideScreen).matches()) moved()
    }
    window.addEventListener('resize', moved)
    document.addEventListener('scroll', scrolled, { capture: true, passive: true })
    return () => {
      clearTimeout(timer)
      window.removeEventListener('resize', moved)
      document.removeEventListener('scroll', scrolled, { capture: true })
    }
  }, [isOpen, menuId])
}

import './finder.css'
import { type MouseEvent, type ReactNode, type RefObject, useEffect, useRef } from 'react'
import { SelectionRectangle } from '../../ui/gestures/SelectionRectangle.tsx'
import type { Point } from '../../ui/gestures/trackPress.ts'
import { menuPointOf } from './menuPointOf.ts'
import type { FinderSelection } from './useFinderSelection.ts'
import { useMarqueeSelection } from './useMarqueeSelection.ts'

interface FinderSurfaceProps {
  selection: Pick<FinderSelection, 'replace' | 'clear' | 'snapshot'>
  /** Opens the menu of the free surface. */
  onContextMenu: (at: Point) => void
  children: ReactNode
}

/** The free surface around files, where rectangles are drawn. Files on it get their own clicks and menus. */
export function FinderSurface({ selection, onContextMenu, children }: FinderSurfaceProps) {
  const surface = useRef<HTMLDivElement>(null)
  const { surfaceProps, marqueeRect } = useMarqueeSelection(surface, selection, onContextMenu)
  useCancelableTouch(surface)

  function openMenu(event: MouseEvent) {
    event.preventDefault()
    const at = menuPointOf(event)
    if (at) onContextMenu(at)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the toolbar has the same commands for the keyboard
    <div ref={surface} className="finder-surface" onContextMenu={openMenu} {...surfaceProps}>
      {children}
      <SelectionRectangle at={marqueeRect} />
    </div>
  )
}

/** Without a listener that may cancel it, browsers begin to scroll before a drag can start. */
function useCancelableTouch(surface: RefObject<HTMLElement | null>) {
  useEffect(() => {
    const controller = new AbortController()
    surface.current?.addEventListener('touchmove', () => {}, { passive: false, signal: controller.signal })
    return () => controller.abort()
  }, [surface])
}

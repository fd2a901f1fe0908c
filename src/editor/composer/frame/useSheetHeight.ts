import { type RefObject, useEffect } from 'react'
import { compactSheetHeight } from '../../../ui/overlays/sheet/sheetRelease.ts'
import { sheetSafeTop } from '../../../ui/overlays/sheet/sheetSurface.ts'

const smallest = 136

/** Keeps an editor's sheet as high as what is written in it, while it is not drawn up over the screen. */
export function useSheetHeight(surface: RefObject<HTMLElement | null>, isActive: boolean) {
  useEffect(() => {
    const sheet = surface.current
    const content = sheet?.querySelector('[data-editor-content]')
    if (!isActive || !sheet || !content) return
    const measure = () => {
      const maximum = Math.max(smallest, Math.floor(sheet.offsetHeight - sheetSafeTop(sheet)))
      const height = compactSheetHeight(content.getBoundingClientRect().height, maximum)
      sheet.style.setProperty('--mobile-editor-compact-height', `${height}px`)
    }
    measure()
    // The sheet's own size changes with the phone's keyboard.
    const sizes = new ResizeObserver(measure)
    sizes.observe(content)
    sizes.observe(sheet)
    return () => {
      sizes.disconnect()
      sheet.style.removeProperty('--mobile-editor-compact-height')
    }
  }, [surface, isActive])
}

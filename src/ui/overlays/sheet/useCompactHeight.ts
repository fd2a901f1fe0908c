import { type RefCallback, useCallback } from 'react'

/** Pixels. A smaller sheet would be hard to hit, and the handle takes its part. */
const smallest = 112
const handle = 32

/**
 * For the `ref` of a sheet's content: keeps the compact sheet as high as this content, up to a share of the
 * screen.
 */
export const useCompactHeight = (maximumShare: number): RefCallback<HTMLElement> =>
  useCallback(
    (content) => {
      const surface = content?.closest<HTMLElement>('[data-mobile-fluid-sheet-surface]')
      if (!content || !surface) return
      const measure = () => {
        const wanted = Math.max(smallest, content.offsetHeight + handle)
        const height = Math.ceil(Math.min(surface.offsetHeight * maximumShare, wanted))
        surface.style.setProperty('--mobile-editor-compact-height', `${height}px`)
      }
      measure()
      // The sheet's own size changes with the phone's keyboard.
      const sizes = new ResizeObserver(measure)
      sizes.observe(content)
      sizes.observe(surface)
      return () => sizes.disconnect()
    },
    [maximumShare],
  )

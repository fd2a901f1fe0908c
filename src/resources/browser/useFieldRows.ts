import { type RefObject, useLayoutEffect, useState } from 'react'

/** Rows are mounted this far beyond the visible area, in pixels, and exchanged in steps of this size. */
const overscan = 900
const step = 300

interface FieldRows {
  /** Of the field, in pixels. */
  width: number
  rowHeight: number
  /** The first mounted row, and the first one behind them. */
  from: number
  to: number
}

/**
 * The rows of a field that are near the visible part of its scroll area. The first child of the field is as wide as the
 * field and as high as one row: stylesheets set that height in relation to the user's font size.
 */
export function useFieldRows(field: RefObject<HTMLElement | null>): FieldRows | undefined {
  const [rows, setRows] = useState<FieldRows>()

  useLayoutEffect(() => {
    const element = field.current
    const sample = element?.firstElementChild
    const area = element?.closest('.scroll-area')
    if (!element || !sample || !area) return

    const update = () => {
      const { width, height: rowHeight } = sample.getBoundingClientRect()
      // Hidden.
      if (width === 0 || rowHeight === 0) return
      const scrolled = area.getBoundingClientRect().top - element.getBoundingClientRect().top
      const rowsPerStep = Math.ceil(step / rowHeight)
      const toStep = (pixels: number, round: (steps: number) => number) =>
        Math.max(0, round(pixels / rowHeight / rowsPerStep) * rowsPerStep)
      const next = {
        width,
        rowHeight,
        from: toStep(scrolled - overscan, Math.floor),
        to: toStep(scrolled + area.clientHeight + overscan, Math.ceil),
      }
      setRows((before) => (before && isSame(before, next) ? before : next))
    }

    update()
    const sizes = new ResizeObserver(update)
    sizes.observe(sample)
    sizes.observe(area)
    area.addEventListener('scroll', update, { passive: true })
    return () => {
      sizes.disconnect()
      area.removeEventListener('scroll', update)
    }
  }, [field])

  return rows
}

const isSame = (a: FieldRows, b: FieldRows) =>
  a.width === b.width && a.rowHeight === b.rowHeight && a.from === b.from && a.to === b.to

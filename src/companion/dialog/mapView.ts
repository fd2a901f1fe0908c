import { clamp } from '../../platform/clamp.ts'

export interface MapView {
  zoom: number
  /** The offset of the map's centre from the frame's, in pixels. */
  x: number
  y: number
}

export const wholeMap: MapView = { zoom: 1, x: 0, y: 0 }

const clampMapZoom = (zoom: number) => clamp(zoom, 1, 3)

/** Zooms around `point`, which is relative to the frame's centre. */
export function zoomMap({ zoom, x, y }: MapView, change: number, point = { x: 0, y: 0 }): MapView {
  const next = clampMapZoom(zoom + change)
  const keep = (offset: number, at: number) => at - ((at - offset) / zoom) * next
  return { zoom: next, x: keep(x, point.x), y: keep(y, point.y) }
}

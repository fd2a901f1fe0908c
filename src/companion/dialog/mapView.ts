import { clamp } from '../../platform/clamp.ts'

export interface MapView {
  zoom: number
  /** How far the map's centre lies from the frame's, in pixels. */
  x: number
  y: number
}

export const wholeMap: MapView = { zoom: 1, x: 0, y: 0 }

const clampMapZoom = (zoom: number) => clamp(zoom, 1, 3)

/** Zooms, and keeps the place on the map that lies at `point`, counted from the frame's centre. */
export function zoomMap({ zoom, x, y }: MapView, change: number, point = { x: 0, y: 0 }): MapView {
  const next = clampMapZoom(zoom + change)
  const keep = (offset: number, at: number) => at - ((at - offset) / zoom) * next
  return { zoom: next, x: keep(x, point.x), y: keep(y, point.y) }
}

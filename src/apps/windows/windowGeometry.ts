import type { CustomViewSpec } from '../../contracts/apps/manifest/customView.ts'
import { clamp } from '../../platform/clamp.ts'

export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

/** In pixels, relative to the window area. */
export type Rect = Point & Size

type ResizeAxis = CustomViewSpec['resizeAxis']
export type ResizeDirection = 'n' | 'ne' | 'e' | 'se' | 's' | 'sw' | 'w' | 'nw'

/** The minimum distance of windows from the edges, in pixels. */
const windowMargin = 12

export function clampWindowPosition(
  { x, y }: Point,
  size: Size,
  viewport: Size,
  margin = windowMargin,
): Point {
  // If a window is too large, its top left corner stays visible, with the title.
  const within = (position: number, length: number, room: number) =>
    clamp(position, margin, Math.max(margin, room - length - margin))
  return { x: within(x, size.width, viewport.width), y: within(y, size.height, viewport.height) }
}

/** Fits a window into the viewport, even if it becomes smaller than its minimum. */
export function clampWindowSize(
  size: Size,
  minimum: Size,
  viewport: Size,
  maximum: Partial<Size> = {},
  margin = windowMargin,
): Size {
  const within = (side: keyof Size) => {
    const most = Math.min(maximum[side] ?? Infinity, Math.max(1, viewport[side] - 2 * margin))
    return Math.max(Math.min(minimum[side], most), Math.min(size[side], most))
  }
  return { width: within('width'), height: within('height') }
}

export function clampWindowRect(
  rect: Rect,
  minimum: Size,
  viewport: Size,
  maximum?: Partial<Size>,
  margin = windowMargin,
): Rect {
  const size = clampWindowSize(rect, minimum, viewport, maximum, margin)
  return { ...clampWindowPosition(rect, size, viewport, margin), ...size }
}

/** Leaves room above a window, even if it becomes smaller than its minimum. */
export function keepBelow(top: number, rect: Rect, viewport: Size, margin = windowMargin): Rect {
  const y = Math.max(rect.y, top)
  return { ...rect, y, height: Math.max(1, Math.min(rect.height, viewport.height - margin - y)) }
}

/** Returns the rectangle of a maximised window. One that is resizable along one axis keeps its place on the other. */
export function maximizedViewRect(
  viewport: Size,
  maximum: Partial<Size> = {},
  margin = windowMargin,
  axis: ResizeAxis = 'both',
  current?: Rect,
): Rect {
  function along(position: keyof Point, side: keyof Size, fixedAxis: ResizeAxis): [number, number] {
    const room = Math.max(1, viewport[side] - 2 * margin)
    const kept = axis === fixedAxis ? current : undefined
    const length = Math.min(kept?.[side] ?? maximum[side] ?? room, room)
    const last = Math.max(margin, viewport[side] - length - margin)
    return [
      kept ? clamp(kept[position], margin, last) : Math.max(margin, (viewport[side] - length) / 2),
      length,
    ]
  }
  const [x, width] = along('x', 'width', 'vertical')
  const [y, height] = along('y', 'height', 'horizontal')
  return { x, y, width, height }
}

interface ResizeGesture {
  direction: ResizeDirection
  start: Point
  origin: Rect
}

/** Moves the edges in the given direction. The opposite ones stay in place. */
export function resizeViewRect(
  { direction, start, origin: before }: ResizeGesture,
  pointer: Point,
  minimum: Size,
  viewport: Size,
  maximum?: Partial<Size>,
  margin = windowMargin,
): Rect {
  const origin = clampWindowRect(before, minimum, viewport, maximum, margin)
  const most = clampWindowSize({ width: Infinity, height: Infinity }, minimum, viewport, maximum, margin)

  function along(position: keyof Point, side: keyof Size, first: string, last: string): [number, number] {
    const [from, length] = [origin[position], origin[side]]
    const moved = pointer[position] - start[position]
    const least = Math.min(minimum[side], most[side])
    const within = (wanted: number, room: number) => Math.max(least, Math.min(wanted, most[side], room))
    if (direction.includes(first)) {
      const resized = within(length - moved, from + length - margin)
      return [from + length - resized, resized]
    }
    if (direction.includes(last)) return [from, within(length + moved, viewport[side] - margin - from)]
    return [from, length]
  }
  const [x, width] = along('x', 'width', 'w', 'e')
  const [y, height] = along('y', 'height', 'n', 's')
  return { x, y, width, height }
}

/** Returns the resize handles of a window, in rendering order. */
export function resizeDirections(axis: ResizeAxis): ResizeDirection[] {
  if (axis === 'horizontal') return ['e', 'w']
  if (axis === 'vertical') return ['n', 's']
  return ['n', 'ne', 'e', 'se', 's', 'sw', 'w', 'nw']
}

/** Returns the height of the title bar that overlaps a view, in pixels. */
export const floatingTitleBarHeight = (presentation: CustomViewSpec['presentation']) =>
  presentation === 'floating-window' ? 44 : 0

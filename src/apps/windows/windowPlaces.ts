import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { inlineSign } from '../../platform/inlinePosition.ts'
import { clampWindowRect, type Rect, type Size } from './windowGeometry.ts'

interface View {
  appId: string
  viewId?: string
}

export const floatingWindowKey = (userId: string, { appId, viewId }: View) =>
  `quenzo:floating-window:v1:${userId || 'anonymous'}:${appId}:${viewId}`

const sides = ['x', 'y', 'width', 'height'] as const

const isRect = (value: Partial<Rect> | null): value is Rect =>
  sides.every((side) => Number.isFinite(value?.[side]))

const read = (key: string) => safeParse(deviceStorage.get(key) ?? 'null')

/** Loads the last rectangle of a window, adjusted to the current viewport. */
export function loadFloatingWindowRect(
  key: string,
  fallback: Rect,
  minimum: Size,
  viewport: Size,
  maximum?: Partial<Size>,
): Rect {
  const stored = read(key)
  return clampWindowRect(isRect(stored) ? stored : fallback, minimum, viewport, maximum)
}

export const saveFloatingWindowRect = (key: string, rect: Rect) =>
  void deviceStorage.set(key, JSON.stringify(rect))

/** The distance of a new window from the bottom and inline-end edges, in pixels. */
const near = 24
/** Leaves room for the assistant in the corner, which would cover the window. */
const aboveAssistant = 104
/** Used if there is no room above the assistant. Keeps the header's button visible, which closes some Apps. */
const besideButtons = 300

/** Returns where a window opens: at its last position, or in the bottom corner opposite the sidebar. */
export function initialViewRect(
  view: View,
  userId: string,
  size: Size,
  minimum: Size,
  maximum: Partial<Size>,
  viewport: Size,
): Rect {
  const isAbove = size.height + aboveAssistant <= viewport.height
  const beside = isAbove ? near : besideButtons
  const corner = {
    x: inlineSign() > 0 ? viewport.width - size.width - beside : beside,
    y: viewport.height - size.height - (isAbove ? aboveAssistant : near),
    ...size,
  }
  // Older versions stored position and size separately, and not per user.
  const former = (part: string) => read(`quenzo:custom-view-${part}:${view.appId}:${view.viewId}`)
  const before = { ...former('position'), ...former('size') }
  const fallback = isRect(before) ? before : corner
  return loadFloatingWindowRect(floatingWindowKey(userId, view), fallback, minimum, viewport, maximum)
}

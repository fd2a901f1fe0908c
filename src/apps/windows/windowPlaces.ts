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

/** Reads where a window stood last, moved to where it can be seen now. */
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

/** How far a new window stands from the lower edge and from that where lines end, in pixels. */
const near = 24
/** The assistant in the corner would cover the window. */
const aboveAssistant = 104
/** Where there is no room above, the window would cover the header's button, by which some Apps alone can be closed. */
const besideButtons = 300

/** Where a window opens: where its user left it, or in the lower corner that is farther from the sidebar. */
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
  // Older versions kept position and size apart, for all users of the device.
  const former = (part: string) => read(`quenzo:custom-view-${part}:${view.appId}:${view.viewId}`)
  const before = { ...former('position'), ...former('size') }
  const fallback = isRect(before) ? before : corner
  return loadFloatingWindowRect(floatingWindowKey(userId, view), fallback, minimum, viewport, maximum)
}

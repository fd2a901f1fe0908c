import { type PointerEvent as Press, useState } from 'react'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { followPointer } from '../../ui/gestures/followPointer.ts'
import type { ViewItem, ViewWindow } from '../customView/host/loadCustomView.ts'
import {
  clampWindowPosition,
  clampWindowRect,
  keepBelow,
  maximizedViewRect,
  type Point,
  type Rect,
  type ResizeDirection,
  resizeViewRect,
  type Size,
} from './windowGeometry.ts'
import { floatingWindowKey, initialViewRect, saveFloatingWindowRect } from './windowPlaces.ts'

/** In pixels. Below this width, windows fill the screen. */
const narrow = { width: 640, margin: 8 }

/** The room above a window without a title bar, in pixels: for the header and the grip, which covers a part of it on phones. */
const roomAbove = { wide: 64 + 32, narrow: 56 }

const pointOf = ({ clientX, clientY }: MouseEvent): Point => ({ x: clientX, y: clientY })

/** Returns the minimum and maximum size of a window. */
function limitsOf({ resizable, width, height, ...view }: ViewWindow): [Size, Partial<Size>] {
  if (!resizable)
    return [
      { width, height },
      { width, height },
    ]
  return [
    { width: view.minWidth, height: view.minHeight },
    { width: view.maxWidth, height: view.maxHeight },
  ]
}

interface Placed {
  item: ViewItem
  window: ViewWindow
  /** The size of the window area. */
  viewport: Size
  isMaximized: boolean
}

/** Manages the position and size of a window, and stores them for the next time. */
export function useWindowPlace({ item, window: view, viewport, isMaximized }: Placed) {
  const [minimum, maximum] = limitsOf(view)
  const userId = RootStore.Get(UserStore).id
  const startRect = () => initialViewRect(item, userId, view, minimum, maximum, viewport)
  const [{ rect, of }, setPlace] = useState(() => ({ rect: startRect(), of: view }))
  const [isMoving, setMoving] = useState(false)
  // The requested size is only known once the view has loaded.
  if (of !== view) setPlace({ rect: startRect(), of: view })

  const isNarrow = viewport.width < narrow.width
  const fills = isMaximized || (isNarrow && view.resizable)
  const margin = isNarrow ? narrow.margin : undefined
  // A view that covered everything could pass for Quenzo's sign-in.
  const top = isNarrow ? roomAbove.narrow : roomAbove.wide
  const leaveTop = (place: Rect) =>
    view.presentation === 'embedded' ? keepBelow(top, place, viewport, margin) : place
  const current = leaveTop(clampWindowRect(rect, minimum, viewport, maximum))

  function move(moved: Rect, isDone = false) {
    setPlace({ rect: moved, of: view })
    setMoving(!isDone)
    if (isDone) saveFloatingWindowRect(floatingWindowKey(userId, item), moved)
  }

  const movedBy = (x: number, y: number): Rect => ({
    ...current,
    ...clampWindowPosition({ x: current.x + x, y: current.y + y }, current, viewport),
  })

  function follow(press: Press, place: (pointer: Point) => Rect) {
    followPointer(press.currentTarget, press, {
      onMove(event) {
        event.preventDefault()
        move(place(pointOf(event)))
      },
      onEnd: (event) => move(place(pointOf(event)), true),
      onCancel: () => setMoving(false),
    })
    setMoving(true)
  }

  return {
    shown: fills ? leaveTop(maximizedViewRect(viewport, maximum, margin, view.resizeAxis, current)) : current,
    isNarrow,
    isMoving,
    move(press: Press) {
      const start = pointOf(press.nativeEvent)
      follow(press, ({ x, y }) => movedBy(x - start.x, y - start.y))
    },
    resize(press: Press, direction: ResizeDirection) {
      const gesture = { direction, start: pointOf(press.nativeEvent), origin: current }
      follow(press, (pointer) => resizeViewRect(gesture, pointer, minimum, viewport, maximum))
    },
  }
}

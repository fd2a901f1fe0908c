import './windowFrame.css'
import {
  type CSSProperties,
  type PointerEvent as Press,
  type ReactNode,
  type RefObject,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { overlayBackManager, whenOverlaysIdle } from '../../ui/controls/back/OverlayBackManager.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { ContributionTitle } from '../contributions/ContributionTitle.tsx'
import type { ViewItem, ViewWindow } from '../customView/host/loadCustomView.ts'
import type { MessageOf } from '../customView/messages/customViewMessage.ts'
import { marketplaceAppMark } from '../marks/marketplaceAppMark.ts'
import closeIcon from './icons/close.svg?raw'
import maximizeIcon from './icons/maximize.svg?raw'
import minimizeIcon from './icons/minimize.svg?raw'
import restoreIcon from './icons/restore.svg?raw'
import {
  clampWindowPosition,
  clampWindowRect,
  maximizedViewRect,
  type Point,
  type Rect,
  resizeDirections,
  resizeViewRect,
  type Size,
} from './windowGeometry.ts'
import { floatingWindowKey, initialViewRect, saveFloatingWindowRect } from './windowPlaces.ts'

export type FloatingViewMode = 'normal' | 'minimized' | 'maximized'

/** Moves a window that its view drags. */
export type WindowDrag = (message: MessageOf<'drag'>) => void

interface WindowFrameProps {
  item: ViewItem
  window: ViewWindow
  developmentTitle?: string
  label: string
  mode: FloatingViewMode
  isNative: boolean
  isReady: boolean
  viewport?: Size
  zIndex?: number
  drag: RefObject<WindowDrag | undefined>
  onFocus?: () => void
  onMinimize: () => void
  onToggleMaximized: () => void
  onClose: () => void
  children: ReactNode
}

/** Pixels. Below this width windows fill the screen. */
const narrow = { width: 640, margin: 8 }

const pointOf = ({ clientX, clientY }: MouseEvent): Point => ({ x: clientX, y: clientY })

/** A window with its title bar and edges. While it moves, only this component re-renders. */
export function WindowFrame(props: WindowFrameProps) {
  const { item, window: view, developmentTitle, label, mode, isNative, isReady, children } = props
  const { viewport = { width: innerWidth, height: innerHeight }, zIndex, onFocus } = props
  const { onMinimize, onToggleMaximized, onClose } = props
  const { resizable, resizeAxis } = view
  const [minimum, maximum] = limitsOf(view)
  const userId = RootStore.Get(UserStore).id
  const startRect = () => initialViewRect(item, userId, view, minimum, maximum, viewport)

  const [rect, setRect] = useState(startRect)
  const section = useRef<HTMLElement>(null)
  const [isMoving, setMoving] = useState(false)
  const [placed, setPlaced] = useState(view)
  if (placed !== view) {
    setPlaced(view)
    setRect(startRect())
  }

  const isNarrow = viewport.width < narrow.width
  const clamped = clampWindowRect(rect, minimum, viewport, maximum)
  const fills = mode === 'maximized' || (isNarrow && resizable)
  const shown = fills
    ? maximizedViewRect(viewport, maximum, isNarrow ? narrow.margin : undefined, resizeAxis, clamped)
    : clamped
  const isFree = !isNative && !isNarrow && mode === 'normal'
  const hasBar = view.presentation === 'floating-window'

  const save = (moved: Rect) => saveFloatingWindowRect(floatingWindowKey(userId, item), moved)
  const movedTo = (start: Point, { x, y }: Point): Rect => ({
    ...clamped,
    ...clampWindowPosition({ x: clamped.x + x - start.x, y: clamped.y + y - start.y }, clamped, viewport),
  })

  /** Lets a pressed pointer change the window's place until it is released. */
  function follow(press: Press<HTMLElement>, place: (start: Point, pointer: Point) => Rect) {
    // What still grows or shrinks isn't where it was pressed.
    const isAnimated = section.current?.getAnimations().length !== 0
    if (press.button !== 0 || !isFree || isAnimated) return
    const { pointerId } = press
    const handle: HTMLElement = press.currentTarget
    const start = pointOf(press.nativeEvent)
    const listening = new AbortController()
    const on = (type: 'pointermove' | 'pointerup' | 'pointercancel', listen: (event: PointerEvent) => void) =>
      handle.addEventListener(type, (event) => event.pointerId === pointerId && listen(event), {
        signal: listening.signal,
      })
    const end = () => {
      listening.abort()
      setMoving(false)
    }
    on('pointermove', (event) => {
      event.preventDefault()
      setRect(place(start, pointOf(event)))
    })
    on('pointerup', (event) => {
      const moved = place(start, pointOf(event))
      setRect(moved)
      save(moved)
      end()
    })
    on('pointercancel', end)
    handle.setPointerCapture(pointerId)
    setMoving(true)
  }

  const isShown = mode !== 'minimized'
  useEffect(() => {
    // Who has opened it by keyboard goes on inside it. The menu gives the focus back to its button first.
    if (!isShown || !overlayBackManager.isKeyPressed) return
    void whenOverlaysIdle().then(() => section.current?.focus({ preventScroll: true }))
  }, [isShown])
  /** The pressed button goes away, and the focus would fall back to the start of the page. */
  const leave = (act: () => void) => () => {
    document.querySelector<HTMLElement>('[data-app-discovery-target="app/toolbar"]')?.focus()
    act()
  }

  useViewDrag(props.drag, hasBar || !isFree, movedTo, (moved, isDone) => {
    setRect(moved)
    setMoving(!isDone)
    if (isDone) save(moved)
  })

  const canMaximize = resizable && (isNative || !isNarrow)
  const mark = marketplaceAppMark(item.appId)
  const isMaximized = mode === 'maximized'
  const directions = hasBar ? resizeDirections(resizeAxis) : resizeAxis === 'both' ? ['se' as const] : []
  const place: CSSProperties = {
    zIndex,
    width: shown.width,
    height: shown.height,
    translate: `${Math.round(shown.x)}px ${Math.round(shown.y)}px`,
  }
  return (
    <section
      ref={section}
      aria-label={label}
      tabIndex={-1}
      className="app-window"
      data-presentation={view.presentation}
      data-mode={mode}
      data-native={isNative || undefined}
      data-moving={isMoving || undefined}
      data-no-sidebar-swipe
      inert={!isShown}
      style={isNative ? undefined : place}
      onPointerDownCapture={onFocus}
    >
      <div className="app-window-view">{children}</div>
      {hasBar && (
        // biome-ignore lint/a11y/noStaticElementInteractions: its buttons do the same by keyboard
        <div
          className="app-window-bar"
          onPointerDown={(press) => !isButton(press.target) && follow(press, movedTo)}
          onDoubleClick={({ target }) => canMaximize && !isButton(target) && onToggleMaximized()}
        >
          {mark && <img src={mark} alt="" className="size-5" />}
          <span className="app-window-title">
            <ContributionTitle item={item} developmentTitle={developmentTitle} />
          </span>
          <IconButton
            icon={minimizeIcon}
            tooltip="minimize-window"
            size={16}
            containerSize={32}
            onClick={leave(onMinimize)}
          />
          {canMaximize && (
            <IconButton
              icon={isMaximized ? restoreIcon : maximizeIcon}
              tooltip={isMaximized ? 'restore-window' : 'maximize-window'}
              size={16}
              containerSize={32}
              onClick={onToggleMaximized}
            />
          )}
          <IconButton
            icon={closeIcon}
            tooltip="close"
            size={16}
            containerSize={32}
            onClick={leave(onClose)}
          />
        </div>
      )}
      {isFree &&
        isReady &&
        resizable &&
        directions.map((direction) => (
          <div
            key={direction}
            className="app-window-edge"
            data-direction={direction}
            onPointerDown={(press) =>
              follow(press, (start, pointer) =>
                resizeViewRect({ direction, start, origin: clamped }, pointer, minimum, viewport, maximum),
              )
            }
          />
        ))}
    </section>
  )
}

const isButton = (target: EventTarget) => target instanceof Element && target.closest('button') !== null

/** The smallest and the largest size of a window. */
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

/** A view without a title bar moves its window itself. It reports the pointer's places on the screen. */
function useViewDrag(
  drag: RefObject<WindowDrag | undefined>,
  isFixed: boolean,
  movedTo: (start: Point, pointer: Point) => Rect,
  onMove: (moved: Rect, isDone: boolean) => void,
) {
  const gesture = useRef<{ start: Point; movedTo: typeof movedTo }>(undefined)
  useImperativeHandle(drag, () => ({ phase, x, y }) => {
    if (phase === 'start') gesture.current = isFixed ? undefined : { start: { x, y }, movedTo }
    else if (gesture.current)
      onMove(gesture.current.movedTo(gesture.current.start, { x, y }), phase === 'end')
    if (phase === 'end') gesture.current = undefined
  })
}

import './windowFrame.css'
import { type PointerEvent, type ReactNode, type RefObject, useEffect, useRef } from 'react'
import { overlayBackManager, whenOverlaysIdle } from '../../ui/controls/back/OverlayBackManager.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { ContributionTitle } from '../contributions/ContributionTitle.tsx'
import type { ViewItem, ViewWindow } from '../customView/host/loadCustomView.ts'
import { entryMark } from '../marks/marketplaceAppMark.ts'
import closeIcon from './icons/close.svg?raw'
import maximizeIcon from './icons/maximize.svg?raw'
import minimizeIcon from './icons/minimize.svg?raw'
import restoreIcon from './icons/restore.svg?raw'
import { useWindowPlace } from './useWindowPlace.ts'
import { type ResizeDirection, resizeDirections, type Size } from './windowGeometry.ts'

export type FloatingViewMode = 'normal' | 'minimized' | 'maximized'

interface WindowFrameProps {
  item: ViewItem
  window: ViewWindow
  developmentTitle?: string
  label: string
  mode: FloatingViewMode
  isNative: boolean
  /** Incremented when the user opens the window. */
  expandSignal: number
  isReady: boolean
  viewport?: Size
  zIndex?: number
  onFocus?: () => void
  onMinimize: () => void
  onToggleMaximized: () => void
  onClose: () => void
  children: ReactNode
}

const isButton = (target: EventTarget) => target instanceof Element && target.closest('button') !== null

/** Whether this is the grip over a handle of the view. */
const isViewHandle = (target: EventTarget) => target instanceof Element && target.matches('.view-handle')

/** Returns the resize handles. A view without a title bar has only one. */
function handlesOf({ presentation, resizable, resizeAxis }: ViewWindow): ResizeDirection[] {
  if (!resizable) return []
  if (presentation === 'floating-window') return resizeDirections(resizeAxis)
  return resizeAxis === 'both' ? ['se'] : []
}

/** A window with its title bar and edges. While it moves, only this component re-renders. */
export function WindowFrame(props: WindowFrameProps) {
  const { item, window: view, developmentTitle, label, mode, isNative, isReady, children } = props
  const { viewport = { width: innerWidth, height: innerHeight }, zIndex, onFocus } = props
  const { onMinimize, onToggleMaximized, onClose } = props
  const section = useRef<HTMLElement>(null)
  const isMaximized = mode === 'maximized'
  const place = useWindowPlace({ item, window: view, viewport, isMaximized })
  const { shown, isNarrow, isMoving } = place

  const isShown = mode !== 'minimized'
  useFocusByKeyboard(section, props.expandSignal)
  const canMaximize = view.resizable && (isNative || !isNarrow)
  const canMove = mode === 'normal' && !isNative && !isNarrow
  const maySeize = ({ button, target }: PointerEvent) =>
    // During an animation, the window moves away from the pointer.
    canMove && button === 0 && !isButton(target) && section.current?.getAnimations().length === 0

  const mark = entryMark(item)
  const title = (
    <>
      {mark && <img src={mark} alt="" className="size-5" />}
      <span className="app-window-title">
        <ContributionTitle item={item} developmentTitle={developmentTitle} />
      </span>
    </>
  )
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
      style={
        isNative
          ? undefined
          : {
              zIndex,
              width: shown.width,
              height: shown.height,
              translate: `${Math.round(shown.x)}px ${Math.round(shown.y)}px`,
            }
      }
      onPointerDownCapture={onFocus}
    >
      <div
        className="app-window-view"
        onPointerDown={(press) => isViewHandle(press.target) && maySeize(press) && place.move(press)}
      >
        {children}
        {view.presentation === 'floating-window' && (
          // biome-ignore lint/a11y/noStaticElementInteractions: the buttons do the same for the keyboard
          <div
            className="app-window-bar"
            onPointerDown={(press) => maySeize(press) && place.move(press)}
            onDoubleClick={({ target }) => canMaximize && !isButton(target) && onToggleMaximized()}
          >
            {title}
            <WindowButton icon={minimizeIcon} name="minimize-window" onClick={leaving(onMinimize)} />
            {canMaximize && (
              <WindowButton
                icon={isMaximized ? restoreIcon : maximizeIcon}
                name={isMaximized ? 'restore-window' : 'maximize-window'}
                onClick={onToggleMaximized}
              />
            )}
            <WindowButton icon={closeIcon} name="close" onClick={leaving(onClose)} />
          </div>
        )}
      </div>
      {view.presentation === 'embedded' && !isNative && (
        <div className="app-window-grip" onPointerDown={(press) => maySeize(press) && place.move(press)}>
          {title}
          <WindowButton icon={minimizeIcon} name="minimize-window" onClick={leaving(onMinimize)} />
        </div>
      )}
      {canMove &&
        isReady &&
        handlesOf(view).map((direction) => (
          <div
            key={direction}
            className="app-window-edge"
            data-direction={direction}
            onPointerDown={(press) => maySeize(press) && place.resize(press, direction)}
          />
        ))}
    </section>
  )
}

const WindowButton = ({ icon, name, onClick }: { icon: string; name: string; onClick: () => void }) => (
  <IconButton icon={icon} tooltip={name} size={16} containerSize={32} onClick={onClick} />
)

/** Moves the focus to the toolbar. With the pressed button gone, it would fall back to the start of the page. */
const leaving = (act: () => void) => () => {
  document.querySelector<HTMLElement>('[data-app-discovery-target="app/toolbar"]')?.focus()
  act()
}

/** Focuses a window that the user has opened by keyboard. One that comes up by itself could hear what they type elsewhere. */
function useFocusByKeyboard(section: RefObject<HTMLElement | null>, expandSignal: number) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: each signal opens the window again
  useEffect(() => {
    if (!overlayBackManager.isKeyPressed) return
    // Wait until the menu has returned the focus to its button.
    void whenOverlaysIdle().then(() => section.current?.focus({ preventScroll: true }))
  }, [section, expandSignal])
}

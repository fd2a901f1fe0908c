import {
  type ReactNode,
  type RefCallback,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { classes } from '../../controls/classes.ts'
import { BackAwareModal } from '../../controls/navigation-overlays/BackAwareModal.tsx'
import { keepFieldInSight } from '../keepFieldInSight.ts'
import { MobileSheetHandle } from './MobileSheetHandle.tsx'
import { restSheet } from './sheetSurface.ts'

interface MobileFluidSheetProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  /** Names the sheet. */
  ariaLabel?: string
  children: ReactNode
  /** What closing leads to instead, from a page inside the sheet. */
  onBack?: () => void
  /** How much of the screen its compact form takes at most. */
  compactMaxRatio?: number
  bodyClassName?: string
  /** Nothing that people do closes it. */
  dismissBlocked?: boolean
  /** "nested" lies above dialogs. */
  layer?: 'primary' | 'nested'
}

/** Rises from a phone's lower edge as high as its content, and can be pulled up to the whole screen. */
export function MobileFluidSheet({
  isOpen,
  onOpenChange,
  ariaLabel,
  children,
  onBack,
  compactMaxRatio = 0.78,
  bodyClassName,
  dismissBlocked = false,
  layer = 'primary',
}: MobileFluidSheetProps) {
  const [isExpanded, setExpanded] = useState(false)
  if (!isOpen && isExpanded) setExpanded(false)
  const frame = useRef<HTMLDivElement>(null)
  const surface = useRef<HTMLDivElement>(null)
  const content = useCompactHeight(compactMaxRatio)
  useSheetMark(isOpen)

  useLayoutEffect(() => {
    // Opened again before it had gone, it may still lie where it was pulled to.
    if (isOpen && surface.current) restSheet(surface.current)
  }, [isOpen])

  const requestClose = () => {
    if (!dismissBlocked && !onBack) {
      onOpenChange(false)
      return
    }
    // It may have been pulled out of sight.
    if (surface.current) restSheet(surface.current)
    if (dismissBlocked) return
    setExpanded(false)
    onBack?.()
  }

  return (
    <BackAwareModal
      ref={frame}
      // Neither the handle nor a field, which would open the phone's keyboard.
      initialFocus={frame}
      isOpen={isOpen}
      onOpenChange={requestClose}
      placement="bottom"
      hideCloseButton
      aria-label={ariaLabel}
      className="fluid-sheet-frame"
      classNames={{ wrapper: `fluid-sheet-wrapper ${layer}`, backdrop: `fluid-sheet-backdrop ${layer}` }}
    >
      <div
        ref={surface}
        className="fluid-sheet"
        data-mobile-fluid-sheet
        data-mobile-fluid-sheet-surface
        data-mobile-fluid-sheet-expanded={isExpanded || undefined}
      >
        <MobileSheetHandle
          expanded={isExpanded}
          onExpandedChange={setExpanded}
          onDismiss={requestClose}
          expandedDragBehavior="dismiss"
          surfaceSelector="[data-mobile-fluid-sheet-surface]"
        />
        <div ref={keepFieldInSight} className={classes('fluid-sheet-body', bodyClassName)}>
          <div ref={content} className="fluid-sheet-content">
            {children}
          </div>
        </div>
      </div>
    </BackAwareModal>
  )
}

let openSheets = 0

function count(change: 1 | -1) {
  openSheets += change
  const { dataset } = document.documentElement
  if (openSheets > 0) dataset.mobileFluidSheetOpen = 'true'
  else delete dataset.mobileFluidSheetOpen
}

/** Marks the page while a sheet lies over it, for styles of what is below. */
function useSheetMark(isOpen: boolean) {
  useEffect(() => {
    if (!isOpen) return
    count(1)
    return () => count(-1)
  }, [isOpen])
}

/** Pixels. A smaller sheet would be hard to hit, and the handle takes its part. */
const smallest = 112
const handle = 32

/**
 * For the `ref` of a sheet's content: keeps the compact sheet as high as this content, up to a share of the
 * screen.
 */
const useCompactHeight = (maximumShare: number): RefCallback<HTMLElement> =>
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

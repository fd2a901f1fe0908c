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
import { BackAwareModal, PageModal } from '../../controls/panels/Modal.tsx'
import { keepFocusedFieldVisible } from '../keepFocusedFieldVisible.ts'
import { MobileSheetHandle } from './MobileSheetHandle.tsx'
import { resetSheet } from './sheetSurface.ts'

interface MobileFluidSheetProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  ariaLabel?: string
  children: ReactNode
  /** Called instead of closing, while the sheet shows a subpage. */
  onBack?: () => void
  /** The maximum share of the screen height while compact. */
  compactMaxRatio?: number
  bodyClassName?: string
  /** The user can't close the sheet. */
  dismissBlocked?: boolean
  /** "nested" is above dialogs. "page" is below them, and has an address of its own (`PageModal`). */
  layer?: 'primary' | 'nested' | 'page'
}

/** A bottom sheet on phones, as high as its content. It can be dragged up to full screen. */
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
  useOpenMarker(isOpen)

  useLayoutEffect(() => {
    // Reopened during its exit animation, it may still be where it was dragged to.
    if (isOpen && surface.current) resetSheet(surface.current)
  }, [isOpen])

  const requestClose = () => {
    if (!dismissBlocked && !onBack) {
      onOpenChange(false)
      return
    }
    // It may have been dragged off the screen.
    if (surface.current) resetSheet(surface.current)
    if (dismissBlocked) return
    setExpanded(false)
    onBack?.()
  }

  const Modal = layer === 'page' ? PageModal : BackAwareModal
  return (
    <Modal
      ref={frame}
      // Not the handle, nor a field, which would open the phone's keyboard.
      initialFocus={() => frame.current?.querySelector<HTMLElement>('[data-initial-focus]') ?? frame.current}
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
        <div ref={keepFocusedFieldVisible} className={classes('fluid-sheet-body', bodyClassName)}>
          <div ref={content} className="fluid-sheet-content">
            {children}
          </div>
        </div>
      </div>
    </Modal>
  )
}

let openSheets = 0

function count(change: 1 | -1) {
  openSheets += change
  const { dataset } = document.documentElement
  if (openSheets > 0) dataset.mobileFluidSheetOpen = 'true'
  else delete dataset.mobileFluidSheetOpen
}

/** Sets an attribute on the root element while a sheet is open, for styles of the page below. */
function useOpenMarker(isOpen: boolean) {
  useEffect(() => {
    if (!isOpen) return
    count(1)
    return () => count(-1)
  }, [isOpen])
}

/** Pixels. */
const minimumHeight = 112
const handleHeight = 32

/** For the `ref` of the content: keeps the compact sheet as high as this element, up to a share of the screen. */
const useCompactHeight = (maximumShare: number): RefCallback<HTMLElement> =>
  useCallback(
    (content) => {
      const surface = content?.closest<HTMLElement>('[data-mobile-fluid-sheet-surface]')
      if (!content || !surface) return
      const measure = () => {
        const wanted = Math.max(minimumHeight, content.offsetHeight + handleHeight)
        const height = Math.ceil(Math.min(surface.offsetHeight * maximumShare, wanted))
        surface.style.setProperty('--mobile-editor-compact-height', `${height}px`)
      }
      measure()
      // The phone's keyboard changes the height of the sheet.
      const sizes = new ResizeObserver(measure)
      sizes.observe(content)
      sizes.observe(surface)
      return () => sizes.disconnect()
    },
    [maximumShare],
  )

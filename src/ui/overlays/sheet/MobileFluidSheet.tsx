import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { classes } from '../../controls/classes.ts'
import { BackAwareModal } from '../../controls/navigation-overlays/BackAwareModal.tsx'
import { keepFieldInSight } from '../keepFieldInSight.ts'
import { MobileSheetHandle } from './MobileSheetHandle.tsx'
import { restSheet } from './sheetSurface.ts'
import { useCompactHeight } from './useCompactHeight.ts'
import { useSheetMark } from './useSheetMark.ts'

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

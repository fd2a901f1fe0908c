import './finder.css'
import { useEffect, useEffectEvent } from 'react'
import { clamp } from '../../platform/clamp.ts'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { StillIcon } from './StillIcon.tsx'

export type FinderMenuRow =
  | { kind: 'sep' }
  | { kind: 'item'; key: string; label: string; icon: string; danger?: boolean; run: () => void }

interface FinderContextMenuProps {
  /** Viewport coordinates. */
  x: number
  y: number
  rows: readonly FinderMenuRow[]
  onClose: () => void
}

/** A menu at the pointer. */
export function FinderContextMenu({ x, y, rows, onClose }: FinderContextMenuProps) {
  // On touch screens, the tap that closes the menu must not select a file below it.
  const isCovering = useMediaQuery('(pointer: coarse)')
  useCloseWhenMoved(onClose)
  if (rows.length === 0) return null
  return (
    <DropdownMenu open modal={isCovering} onOpenChange={(isOpen) => !isOpen && onClose()}>
      <DropdownMenuContent
        data-marquee-ignore
        className="finder-menu"
        anchor={{ getBoundingClientRect: () => anchorAt(x, y) }}
        align="start"
        sideOffset={0}
        disableAnchorTracking
        // Moves in from the edges of the window, instead of to the other side of the pointer.
        collisionAvoidance={{ side: 'shift', align: 'shift', fallbackAxisSide: 'none' }}
        onContextMenu={(event) => event.preventDefault()}
      >
        {rows.map((row, index) =>
          row.kind === 'sep' ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: separators have no id, and never move
            <DropdownMenuSeparator key={index} />
          ) : (
            <DropdownMenuItem
              key={row.key}
              variant={row.danger ? 'destructive' : 'default'}
              onClick={row.run}
            >
              <StillIcon icon={row.icon} width={16} />
              <span className="truncate">{row.label}</span>
            </DropdownMenuItem>
          ),
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

/** Pixels between the menu and the edges of the window. It always touches its anchor, so that keeps the distance too. */
const margin = 8

const anchorAt = (x: number, y: number) =>
  new DOMRect(
    clamp(x, margin, window.innerWidth - margin),
    clamp(y, margin, window.innerHeight - margin),
    0,
    0,
  )

/** Closes the menu when the files scroll. */
function useCloseWhenMoved(onClose: () => void) {
  const close = useEffectEvent((event: Event) => {
    // In a low window, the menu itself scrolls.
    const isInMenu = event.target instanceof Element && event.target.closest('.finder-menu') !== null
    if (!isInMenu) onClose()
  })
  useEffect(() => {
    const controller = new AbortController()
    const { signal } = controller
    const listen = (event: Event) => close(event)
    window.addEventListener('resize', listen, { signal })
    // A scroll from before the menu opened is reported with the next frame.
    const frame = requestAnimationFrame(() =>
      document.addEventListener('scroll', listen, { capture: true, passive: true, signal }),
    )
    return () => {
      cancelAnimationFrame(frame)
      controller.abort()
    }
  }, [])
}

import { useState } from 'react'
import { useOverlayBack } from '../back/useOverlayBack.ts'

export interface OpenStateProps {
  isOpen?: boolean
  defaultOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
}

/** What the controls below ours tell about a change that they ask for. */
interface ChangeDetails {
  reason: string
  cancel: () => void
  /** Lets the layers above hear of the same key. */
  allowPropagation: () => void
}

const dismissals = ['outside-press', 'escape-key']

/** The open state of an overlay, its caller's or its own, which the back button can close. */
export function useBackAwareOpenState(
  { isOpen, defaultOpen = false, onOpenChange }: OpenStateProps,
  onBack?: () => void,
) {
  const [ownOpen, setOwnOpen] = useState(defaultOpen)
  const open = isOpen ?? ownOpen

  const change = (next: boolean) => {
    setOwnOpen(next)
    onOpenChange?.(next)
  }
  const isPressed = useOverlayBack(open, () => {
    change(false)
    onBack?.()
  })

  return {
    isOpen: open,
    onOpenChange: (next: boolean, details?: ChangeDetails) => {
      // Every open layer hears of a press outside and of Escape; only the one on top may close.
      if (details && dismissals.includes(details.reason) && !isPressed()) {
        details.cancel()
        details.allowPropagation()
      } else change(next)
    },
  }
}

import { useState } from 'react'
import { useOverlayBack } from './useOverlayBack.tsx'

export interface OpenStateProps {
  isOpen?: boolean
  defaultOpen?: boolean
  /** `details` are missing for the back button. */
  onOpenChange?: (isOpen: boolean, details?: ChangeDetails) => void
}

/** The part of the kit's event details that is used here. */
interface ChangeDetails {
  reason: string
  event?: Event
  cancel: () => void
  /** Lets other open layers handle the same key. */
  allowPropagation: () => void
}

const dismissals = ['outside-press', 'escape-key']

/** What lies above all layers without being one, such as a bar that people use together with them. */
const isAboveLayers = ({ event }: ChangeDetails) =>
  event?.target instanceof Element && event.target.closest('[data-above-layers]') !== null

/**
 * Every open layer gets the click outside and the Escape key, but only the topmost may close. Returns whether the
 * change may happen.
 */
export function mayChange(details: ChangeDetails | undefined, isTopmost: () => boolean): boolean {
  if (!details || !dismissals.includes(details.reason)) return true
  if (isTopmost() && !isAboveLayers(details)) return true
  details.cancel()
  details.allowPropagation()
  return false
}

/** The open state of an overlay, controlled or not, which the back button can close. */
export function useBackAwareOpenState(
  { isOpen, defaultOpen = false, onOpenChange }: OpenStateProps,
  onBack?: () => void,
) {
  const [ownOpen, setOwnOpen] = useState(defaultOpen)
  const open = isOpen ?? ownOpen

  const change = (next: boolean, details?: ChangeDetails) => {
    setOwnOpen(next)
    onOpenChange?.(next, details)
  }
  const isTopmost = useOverlayBack(open, () => {
    change(false)
    onBack?.()
  })

  return {
    isOpen: open,
    onOpenChange: (next: boolean, details?: ChangeDetails) => {
      if (mayChange(details, isTopmost)) change(next, details)
    },
  }
}

interface RootOpenProps {
  open?: boolean
  defaultOpen?: boolean
  onOpenChange?: OpenStateProps['onOpenChange']
}

/** The props of a kit root, with a simple `onOpenChange`. */
export type RootProps<KitProps> = Omit<KitProps, keyof RootOpenProps> & RootOpenProps

/** Props for the root of a kit menu or popover, with an open state that the back button can close. */
export function useBackAwareRoot<Props extends RootOpenProps>({
  open,
  defaultOpen,
  onOpenChange,
  ...rest
}: Props) {
  const state = useBackAwareOpenState({ isOpen: open, defaultOpen, onOpenChange })
  return { ...rest, open: state.isOpen, onOpenChange: state.onOpenChange }
}

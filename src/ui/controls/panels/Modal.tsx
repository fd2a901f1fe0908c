import { Dialog } from '@base-ui/react/dialog'
import { overlayBackManager } from '../back/OverlayBackManager.ts'
import { mayChange, type OpenStateProps, useBackAwareOpenState } from '../back/useBackAwareOpenState.ts'
import { OverlayDepth } from '../back/useOverlayBack.tsx'
import { PanelFrame, type PanelProps } from './Panel.tsx'

interface ModalProps extends PanelProps {
  size?: 'xs' | 'sm' | 'md' | 'lg' | 'xl' | '2xl' | '3xl' | '4xl' | '5xl' | 'full'
  /** "auto" is the bottom on phones and the centre elsewhere, as are "top" and "bottom" with the suffix "-center". */
  placement?: 'auto' | 'center' | 'top' | 'top-center' | 'bottom' | 'bottom-center'
}

const parts = {
  Root: Dialog.Root,
  Portal: Dialog.Portal,
  Backdrop: Dialog.Backdrop,
  Viewport: Dialog.Viewport,
  Popup: Dialog.Popup,
}

export function Modal({ size = 'md', placement = 'auto', ...panel }: ModalProps) {
  return <PanelFrame kind="modal" parts={parts} size={size} placement={placement} {...panel} />
}

/** A modal that the back button closes. */
export function BackAwareModal({
  isOpen,
  defaultOpen,
  onOpenChange,
  ...rest
}: Omit<ModalProps, keyof OpenStateProps> & OpenStateProps) {
  const state = useBackAwareOpenState({ isOpen, defaultOpen, onOpenChange }, rest.onClose)
  return (
    <OverlayDepth>
      <Modal {...rest} {...state} />
    </OverlayDepth>
  )
}

/**
 * A modal that is a page of its own, and open as long as it is mounted. Its address is in the history, so the back
 * button leaves it anyway, and all other overlays lie above it.
 */
export function PageModal({
  onOpenChange,
  ...rest
}: Omit<ModalProps, keyof OpenStateProps> & OpenStateProps) {
  return (
    <Modal
      {...rest}
      isOpen
      data-page-layer
      onOpenChange={(next, details) =>
        mayChange(details, () => overlayBackManager.isForPage) && onOpenChange?.(next, details)
      }
    />
  )
}

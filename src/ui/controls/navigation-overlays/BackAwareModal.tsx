import { OverlayDepth } from '../back/OverlayDepth.tsx'
import { Modal, type ModalProps } from '../Modal.tsx'
import { type OpenStateProps, useBackAwareOpenState } from './useBackAwareOpenState.ts'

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

import { OverlayDepth } from '../back/OverlayDepth.tsx'
import { Drawer, type DrawerProps } from '../Drawer.tsx'
import { type OpenStateProps, useBackAwareOpenState } from './useBackAwareOpenState.ts'

export function BackAwareDrawer({
  isOpen,
  defaultOpen,
  onOpenChange,
  ...rest
}: Omit<DrawerProps, keyof OpenStateProps> & OpenStateProps) {
  const state = useBackAwareOpenState({ isOpen, defaultOpen, onOpenChange }, rest.onClose)
  return (
    <OverlayDepth>
      <Drawer {...rest} {...state} />
    </OverlayDepth>
  )
}

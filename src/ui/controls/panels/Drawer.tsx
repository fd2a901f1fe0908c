import { Drawer as Base } from '@base-ui/react/drawer'
import { inlineSign } from '../../../platform/inlinePosition.ts'
import { type OpenStateProps, useBackAwareOpenState } from '../back/useBackAwareOpenState.ts'
import { OverlayDepth } from '../back/useOverlayBack.tsx'
import { PanelFrame, type PanelProps } from './Panel.tsx'

interface DrawerProps extends PanelProps {
  /** The edge from which the drawer slides in, in Arabic the opposite one. A swipe towards it closes the drawer. */
  placement?: 'left' | 'right' | 'top' | 'bottom'
  /** The maximum width, or height at the top and bottom edges. */
  size?: 'sm' | 'md' | 'lg' | 'full'
}

const parts = {
  Root: Base.Root,
  Portal: Base.Portal,
  Backdrop: Base.Backdrop,
  Viewport: Base.Viewport,
  Popup: Base.Popup,
}
const swipeDirections = { left: 'left', right: 'right', top: 'up', bottom: 'down' } as const

const mirrored = { left: 'right', right: 'left', top: 'top', bottom: 'bottom' } as const

export function Drawer({ size = 'md', placement = 'right', ...panel }: DrawerProps) {
  const edge = inlineSign() > 0 ? placement : mirrored[placement]
  return (
    <PanelFrame
      kind="drawer"
      parts={parts}
      size={size}
      placement={edge}
      swipeDirection={swipeDirections[edge]}
      {...panel}
    />
  )
}

/** A drawer that the back button closes. */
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
